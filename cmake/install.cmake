# What `cmake --install build/release --prefix FOLDER` puts there. The program finds the rest from where it lies itself, so
# that the folder can be moved.
install(TARGETS ombrel RUNTIME DESTINATION bin)
install(DIRECTORY data DESTINATION share/ombrel)
install(DIRECTORY mods DESTINATION share/ombrel PATTERN "*.cpp" EXCLUDE PATTERN "*.h" EXCLUDE)
install(DIRECTORY sample/varn-data DESTINATION share/ombrel/sample)
install(DIRECTORY build/web-wallpaper DESTINATION share/ombrel OPTIONAL)
install(FILES cmake/ombrel.desktop DESTINATION share/applications) # windows are known by this name
install(FILES data/icon.svg DESTINATION share/icons/hicolor/scalable/apps RENAME ombrel.svg)
