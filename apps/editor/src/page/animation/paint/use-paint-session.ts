import type { Asset } from "@halvane/shared/model/assets";
import { useMemo } from "react";
import { useStore } from "zustand";
import type { AssetImage } from "../../images/asset-image";
import { discardPainting } from "./discard-painting";
import { type PaintSession, paintingChanges, paintSession, unsavedSession } from "./paint-session";
import type { Painting } from "./paint-toggle";

/** The sheet's painting while it is open, and `revert`, which discards its unsaved pixels. */
export function usePaintSession(
  { isOn, sessionKey }: Painting,
  sheet: Asset,
  picture: AssetImage | undefined,
): { session: PaintSession | undefined; revert: () => void } {
  const begun = useMemo(
    () => (isOn && picture ? paintSession(sessionKey, picture) : undefined),
    [isOn, sessionKey, picture],
  );
  // Unsaved pixels are kept even if the file is deleted, so that the author can decide what to do with them.
  const kept = useStore(paintingChanges, () => (isOn ? unsavedSession(sessionKey) : undefined));
  return { session: begun ?? kept, revert: () => void discardPainting(sheet, sessionKey) };
}
