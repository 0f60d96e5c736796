import { runSliced } from "@halvane/shared/model/sliced-work";

const LONGEST_TURN_MS = 8;

/** Runs long work in time slices, so that the page can draw and react in between. Short work finishes at once. */
export function runInSlices<Result>(work: Iterator<void, Result>): Promise<Result> {
  return runSliced(work, LONGEST_TURN_MS, nextTask);
}

/** Yields to the event loop. Unlike `setTimeout`, this has no minimum delay. */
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
