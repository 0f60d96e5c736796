import { expandInSteps, type GenrePackContribution } from "@halvane/shared/content/packs/expand-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { useEffect } from "react";
import { create } from "zustand";
import { runInSlices } from "../../store/run-in-slices";

type ExpandedPacks = Readonly<Record<string, GenrePackContribution | undefined>>;

const usePacksSoFar = create<ExpandedPacks>()(() => ({}));
let started = false;

/** The contents of each pack, by pack id. They are generated one after another on first use. */
export function useExpandedPacks(): ExpandedPacks {
  useEffect(() => {
    if (started) return;
    started = true;
    // Delayed until the screen is drawn. The timeout is needed because a busy page is never idle.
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
