import { create } from "zustand";

/** Set this when another tool opens a record because of an error. The record's form then scrolls to its first error. */
export const useWantedError = create(() => ({ isWanted: false }));
