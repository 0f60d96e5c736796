const LONGEST_TURN_MS = 8;

/** Does long work step by step, and lets the page draw and react in between. */
export async function runInTurns(work: Iterator<void>): Promise<void> {
  let turnStart = performance.now();
  while (!work.next().done) {
    if (performance.now() - turnStart < LONGEST_TURN_MS) continue;
    await nextTask();
    turnStart = performance.now();
  }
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
