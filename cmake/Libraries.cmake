# The libraries that the client stands on, all from the system's packages, as lib::<name>.

find_package(PkgConfig REQUIRED)

function(add_package name)
	pkg_check_modules(${name} REQUIRED IMPORTED_TARGET GLOBAL ${ARGN})
	add_library(lib::${name} ALIAS PkgConfig::${name})
endfunction()

add_package(sdl sdl2)
add_package(image SDL2_image)
add_package(ttf SDL2_ttf)
add_package(curl libcurl)
add_package(pugixml pugixml)
add_package(zip libzip)
add_package(zlib zlib)
add_package(sodium libsodium)
add_package(vorbis vorbisidec ogg)
add_package(ffmpeg libavformat libavcodec libswscale libavutil)
add_package(gumbo gumbo)

# litehtml comes without a package file.
find_library(LITEHTML_LIBRARY litehtml REQUIRED)
add_library(litehtml INTERFACE)
add_library(lib::litehtml ALIAS litehtml)
target_include_directories(litehtml SYSTEM INTERFACE /usr/include/litehtml)
target_link_libraries(litehtml INTERFACE ${LITEHTML_LIBRARY} lib::gumbo)

# One function of RapidJSON assigns to a constant. Nobody calls it, but clang reads it all the same: it gets a copy of the
# library without.
if(CMAKE_CXX_COMPILER_ID MATCHES "Clang")
	set(own ${CMAKE_BINARY_DIR}/include)
	if(NOT EXISTS ${own}/rapidjson)
		find_path(RAPIDJSON rapidjson/document.h REQUIRED)
		file(COPY ${RAPIDJSON}/rapidjson DESTINATION ${own})
		file(READ ${own}/rapidjson/document.h text)
		string(REPLACE "{ s = rhs.s; length = rhs.length; }" "= delete;" text "${text}")
		file(WRITE ${own}/rapidjson/document.h "${text}")
	endif()
	include_directories(SYSTEM ${own})
endif()
