import { runSliced } from "@halvane/shared/model/sliced-work";

const LONGEST_TURN_MS = 8;

/** Does long work step by step, and lets the page draw and react in between. Short work is done at once. */
export function runInSlices<Result>(work: Iterator<void, Result>): Promise<Result> {
  return runSliced(work, LONGEST_TURN_MS, nextTask);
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
