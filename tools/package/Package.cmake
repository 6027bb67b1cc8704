# What players install: `ninja -C build/play package` makes a package for Debian and its kin. It brings the libraries and
# the fonts that the game needs, and puts the game into the menu.
install(TARGETS hollowmere DESTINATION lib/hollowmere)
install(DIRECTORY ${BUILT_CONTENT} DESTINATION lib/hollowmere) # beside the program, where it looks for it
file(CREATE_LINK ../lib/hollowmere/hollowmere ${CMAKE_BINARY_DIR}/CMakeFiles/hollowmere SYMBOLIC)
install(FILES ${CMAKE_BINARY_DIR}/CMakeFiles/hollowmere DESTINATION games)
install(FILES ${CMAKE_CURRENT_LIST_DIR}/hollowmere.desktop DESTINATION share/applications)
install(FILES content/UI/Title/Icon.svg DESTINATION share/icons/hicolor/scalable/apps RENAME hollowmere.svg)

set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME hollowmere)
set(CPACK_PACKAGE_CONTACT "Hollowmere")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "Role-playing game of investigation and horror, for one player")
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_DEBIAN_FILE_NAME hollowmere.deb)
set(CPACK_PRE_BUILD_SCRIPTS ${CMAKE_CURRENT_LIST_DIR}/Finish.cmake)
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
set(CPACK_DEBIAN_PACKAGE_DEPENDS "fonts-noto-cjk, libegl1, libgl1, libgl1-mesa-dri") # no linker sees them
include(CPack)
