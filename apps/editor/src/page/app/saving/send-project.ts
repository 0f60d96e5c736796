import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { createId } from "@halvane/shared/model/record-ids";
import { type OpenedProject, type ProjectUpdate, UNKNOWN_COPY } from "../../../bridge/operations";
import { describeChange } from "../../../bridge/value-changes";

/** The project as the host last got it. */
let sent: { copyId: string; bundle: ProjectBundle } | undefined;

/** The host keeps a copy of what it opened; later requests tell only what changed. */
export function startSendingFrom({ copyId, bundle }: OpenedProject): void {
  sent = copyId === undefined ? undefined : { copyId, bundle };
}

/** Makes a request that takes a project. Every request with a project goes through here. */
export async function sendProject<Reply>(
  bundle: ProjectBundle,
  request: (project: ProjectUpdate) => Promise<Reply>,
): Promise<Reply> {
  const before = sent;
  const next = { copyId: createId("copy"), bundle };
  sent = next;
  if (!before) return request(next);
  try {
    const change = describeChange(before.bundle, bundle);
    return await request({ copyId: next.copyId, basedOn: before.copyId, change });
  } catch (failure) {
    if (!String(failure).includes(UNKNOWN_COPY)) throw failure;
    return request(next);
  }
}
