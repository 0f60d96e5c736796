import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { createId } from "@halvane/shared/model/record-ids";
import { runSync, type SlicedWork } from "@halvane/shared/model/sliced-work";
import { type OpenedProject, type ProjectUpdate, UNKNOWN_COPY } from "../../../bridge/operations";
import { packLists } from "../../../bridge/packed-cells";
import { describeChange } from "../../../bridge/value-changes";
import { runInSlices } from "../../store/run-in-slices";

interface SentProject {
  copyId: string;
  bundle: ProjectBundle;
}

/** The last version of the project that was sent to the host, or opened by it. */
let sent: SentProject | undefined;

/** Requests whose diff isn't finished yet. They are sent in this order. */
const waiting: SlicedWork<void>[] = [];
let sending: SlicedWork<void> | undefined;

/** Sets the version that the host has after opening a project. Later requests only contain the changes since. */
export function startSendingFrom({ copyId, bundle }: OpenedProject): void {
  sent = copyId === undefined ? undefined : { copyId, bundle };
}

/** Call it after closing the project. Otherwise, the project would stay in memory until another one is opened. */
export function forgetSentProject(): void {
  sent = undefined;
}

/**
 * Sends a request with the project as a diff. Every request that contains the project has to use this function. A
 * diff of millions of cells is computed in slices; smaller ones are sent at once.
 */
export function sendProject<Reply>(
  bundle: ProjectBundle,
  request: (project: ProjectUpdate) => Promise<Reply>,
): Promise<Reply> {
  return new Promise((resolve, reject) => {
    const send = function* () {
      try {
        resolve(yield* describeAndRequest(bundle, request));
      } catch (failure) {
        reject(failure);
      }
    };
    waiting.push(send());
    if (sending) return;
    sending = sendWaiting();
    void runInSlices(sending);
  });
}

/** Sends all waiting requests before it returns, for a page that closes. */
export function sendAtOnce(): void {
  if (sending) runSync(sending);
}

function* sendWaiting(): SlicedWork<void> {
  for (let next = waiting.shift(); next; next = waiting.shift()) yield* next;
  sending = undefined;
}

function* describeAndRequest<Reply>(
  bundle: ProjectBundle,
  request: (project: ProjectUpdate) => Promise<Reply>,
): SlicedWork<Promise<Reply>> {
  const before = sent;
  const next = { copyId: createId("copy"), bundle };
  sent = next;
  if (!before) return request(yield* describeWhole(next));
  const change = yield* describeChange(before.bundle, bundle);
  return request({ copyId: next.copyId, basedOn: before.copyId, change }).catch(async (failure) => {
    if (!String(failure).includes(UNKNOWN_COPY)) throw failure;
    return request(await runInSlices(describeWhole(next)));
  });
}

function* describeWhole({ copyId, bundle }: SentProject): SlicedWork<ProjectUpdate> {
  const maps = (yield* packLists(bundle.maps)) as ProjectBundle["maps"];
  return { copyId, bundle: { ...bundle, maps } };
}
