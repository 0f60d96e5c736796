/**
 * Once in some dozen runs a test process slept until its time-out although its file operations had ended, and
 * went on as soon as the timer woke it. A regular tick lets such a sleep cost a second instead of the run.
 */
setInterval(() => {}, 1000).unref();
