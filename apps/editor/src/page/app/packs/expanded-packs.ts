import { expandInSteps, type GenrePackContribution } from "@halvane/shared/content/packs/expand-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { useEffect } from "react";
import { create } from "zustand";
import { runInSlices } from "../../store/run-in-slices";

type ExpandedPacks = Readonly<Record<string, GenrePackContribution | undefined>>;

const usePacksSoFar = create<ExpandedPacks>()(() => ({}));
let started = false;

/** What each pack contributes, by its id. They come one after another when somebody first asks for them. */
export function useExpandedPacks(): ExpandedPacks {
  useEffect(() => {
    if (started) return;
    started = true;
    // Not before whoever asks is on the screen; a busy page never has an idle moment.
    requestIdleCallback(expandAll, { timeout: 500 });
  }, []);
  return usePacksSoFar();
}

async function expandAll(): Promise<void> {
  for (const pack of PACKS) {
    const contribution = await runInSlices(expandInSteps(pack));
    usePacksSoFar.setState({ [pack.id]: contribution });
  }
}
