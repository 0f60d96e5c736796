const LONGEST_TURN_MS = 8;

/** Does long work step by step, and lets the page draw and react in between. Short work is done at once. */
export async function runInTurns<Result>(work: Iterator<void, Result>): Promise<Result> {
  let turnStart = performance.now();
  let step = work.next();
  while (!step.done) {
    if (performance.now() - turnStart >= LONGEST_TURN_MS) {
      await nextTask();
      turnStart = performance.now();
    }
    step = work.next();
  }
  return step.value;
}

/** Unlike a timer, this does not wait. */
function nextTask(): Promise<void> {
  return new Promise((resolve) => {
    const channel = new MessageChannel();
    channel.port1.onmessage = () => {
      channel.port1.close();
      resolve();
    };
    channel.port2.postMessage(null);
  });
}
