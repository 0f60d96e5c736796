import type { CommonEvent } from "@halvane/shared/model/common-events";

/** Creates a common event. Its number is its position in the list, or the next number whose id is free. */
export function newCommonEvent(existing: readonly { id: string }[]): CommonEvent {
  const taken = new Set(existing.map(({ id }) => id));
  let number = existing.length + 1;
  while (taken.has(`common-event-${number}`)) number += 1;
  return { id: `common-event-${number}`, name: `Common Event ${number}`, trigger: "manual", commands: [] };
}
