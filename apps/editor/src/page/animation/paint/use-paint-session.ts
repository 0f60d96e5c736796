import type { Asset } from "@halvane/shared/model/assets";
import { useMemo } from "react";
import { useStore } from "zustand";
import { type AssetImage, pictureWritten } from "../../images/asset-image";
import {
  dropSession,
  type PaintSession,
  paintingChanges,
  paintSession,
  unsavedSession,
} from "./paint-session";
import type { Painting } from "./paint-toggle";

/** The sheet as it is being painted, while it is, and the way back to its file. */
export function usePaintSession(
  { isOn, sessionKey }: Painting,
  sheet: Asset,
  picture: AssetImage | undefined,
): { session: PaintSession | undefined; revert: () => void } {
  const begun = useMemo(
    () => (isOn && picture ? paintSession(sessionKey, picture) : undefined),
    [isOn, sessionKey, picture],
  );
  // What was painted outlasts its file, so that the author can decide about it.
  const kept = useStore(paintingChanges, () => (isOn ? unsavedSession(sessionKey) : undefined));
  return {
    session: begun ?? kept,
    revert() {
      dropSession(sessionKey);
      // Another program may have written the file: it is read again, and painting begins with what it holds.
      pictureWritten(sheet);
    },
  };
}
