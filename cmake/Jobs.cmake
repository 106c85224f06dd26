# How much is built and tested at once: as much as there are cores, and no more than fits into the memory that is free
# when the build folder is prepared. The largest sources take so much to compile, and a walk under the checkers to play.
set(memory_of_a_job 850) # MB

include(ProcessorCount)
ProcessorCount(jobs)
cmake_host_system_information(RESULT fitting QUERY AVAILABLE_PHYSICAL_MEMORY)
math(EXPR fitting "${fitting} / ${memory_of_a_job}")
if(fitting LESS 1)
	set(fitting 1)
endif()
if(fitting LESS jobs OR NOT jobs)
	set(jobs ${fitting})
endif()

set_property(GLOBAL PROPERTY JOB_POOLS fitting=${fitting}) # Ninja counts the cores itself
set(CMAKE_JOB_POOL_COMPILE fitting)
set(CMAKE_JOB_POOL_LINK fitting)

# CTest can't count them: the presets allow it more jobs than any machine has, and each test takes one of these. The
# limit of time only ends what would wait for ever.
set(a_test RESOURCE_GROUPS jobs:1 TIMEOUT 1800)
file(WRITE ${CMAKE_BINARY_DIR}/jobs.json
	"{\"version\": {\"major\": 1, \"minor\": 0}, \"local\": [{\"jobs\": [{\"id\": \"all\", \"slots\": ${jobs}}]}]}\n")
