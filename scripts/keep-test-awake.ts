/**
 * Works around test processes that sometimes sleep: about once in a dozen runs, a process slept until its timeout
 * although its file operations had finished, and continued as soon as a timer woke it. With this timer, such a sleep
 * costs only a second.
 */
setInterval(() => {}, 1000).unref();
