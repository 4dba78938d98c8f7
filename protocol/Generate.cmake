# Makes the code of all .proto files beside this one in a single run, and copies into OUT only what changed, so that
# an edit compiles little.
file(GLOB_RECURSE messages RELATIVE ${CMAKE_CURRENT_LIST_DIR} ${CMAKE_CURRENT_LIST_DIR}/*.proto)
set(scratch ${OUT}.new)
file(REMOVE_RECURSE ${scratch})
file(MAKE_DIRECTORY ${scratch})
execute_process(COMMAND ${PROTOC} --cpp_out=${scratch} ${messages}
                WORKING_DIRECTORY ${CMAKE_CURRENT_LIST_DIR} COMMAND_ERROR_IS_FATAL ANY)
file(GLOB_RECURSE made RELATIVE ${scratch} ${scratch}/*)
foreach(file ${made})
  cmake_path(GET file PARENT_PATH folder)
  file(MAKE_DIRECTORY ${OUT}/${folder})
  file(COPY_FILE ${scratch}/${file} ${OUT}/${file} ONLY_IF_DIFFERENT)
endforeach()
file(REMOVE_RECURSE ${scratch})
