import { unpackPieces } from "@halvane/shared/packing/packed-value";
import { type BridgeOperation, PACKED_ANSWERS } from "../../bridge/operations";
import { runInSlices } from "../store/run-in-slices";

/** Connects the page to the host, and unpacks packed replies. */
export function connectToHost(): void {
  const requests = Object.entries(window.halvaneHost).map(([operation, request]) => {
    if (!PACKED_ANSWERS.has(operation as BridgeOperation)) return [operation, request];
    const unpacked = async (...args: unknown[]) =>
      runInSlices(unpackPieces((await request(...args)) as Uint8Array[]));
    return [operation, unpacked];
  });
  window.halvane = Object.fromEntries(requests);
}
