# Runs when everything is laid out and not yet packed.

# Players can open it, however closed the files are that the builder makes (umask 077).
execute_process(COMMAND chmod -R a+rX "${CPACK_TEMPORARY_INSTALL_DIRECTORY}" COMMAND_ERROR_IS_FATAL ANY)
# Newer than every package before it, or apt would not take it for an update.
string(TIMESTAMP CPACK_DEBIAN_PACKAGE_RELEASE "%Y%m%d%H%M%S" UTC)
