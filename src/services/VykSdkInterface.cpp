/*
 * Passes requests to the publisher's Java class through a bridge that has to be set before the
 * first of them.
 */
#include "services/VykSdkInterface.h"

#include "engine/base/Log.h"

#include <stdexcept>

static VykSdkInterface::Bridge bridge;

void VykSdkInterface::SetBridge(Bridge next) { bridge = std::move(next); }

void VykSdkInterface::init(const std::string& merchant_id, const std::string& app_id, const std::string& server_id,
                           const std::string& app_key)
{
    // Logs the name alone, because the arguments include the app key.
    Log::Info("init");
    callSdkApi("init", {merchant_id, app_id, server_id, app_key});
}

void VykSdkInterface::callSdkApi(const std::string& apiName, const std::vector<std::string>& args)
{
    // Checked here so that the error can name the request, which an empty std::function's own
    // exception wouldn't.
    if (!bridge)
        throw std::runtime_error("nobody here answers for the publisher: " + apiName);
    bridge("com.qorv.Hollowmere.lumora.VykSdkCenter", apiName, args);
}
