import { setImmediate as nextTurn } from "node:timers/promises";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { runSliced } from "@halvane/shared/model/sliced-work";
import { checkBundle } from "@halvane/shared/validation/check-bundle";
import type { ValidationMemory } from "@halvane/shared/validation/memory";
import { parseRecords } from "@halvane/shared/validation/schema-check";

const LONGEST_TURN_MS = 20;

/**
 * Validates a bundle like `checkBundle`, but in slices, so that the host can handle other requests in between.
 * Checking a large project takes a second.
 */
export async function checkInSlices(
  bundle: object,
  memory: ValidationMemory,
  signal?: AbortSignal,
): Promise<ProjectBundle> {
  await runSliced(parseRecords(bundle, memory), LONGEST_TURN_MS, async () => {
    await nextTurn();
    signal?.throwIfAborted();
  });
  return checkBundle(bundle, memory);
}
