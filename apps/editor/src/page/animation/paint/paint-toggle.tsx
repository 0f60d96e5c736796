import type { Asset } from "@halvane/shared/model/assets";
import { useEffect } from "react";
import { useStore } from "zustand";
import { ask } from "../../form/ask";
import { Button } from "../../form/button";
import { pictureRevision } from "../../images/asset-image";
import { useEditorStore } from "../../store/editor-store";
import { useStudio } from "../studio-state";
import {
  dropSession,
  hasUnsavedPixels,
  isBeingSaved,
  leaveSession,
  paintingChanges,
  paintingKey,
  saveFailure,
  unsavedSession,
} from "./paint-session";

export interface Painting {
  isOn: boolean;
  sessionKey: string;
}

/** Returns whether the sheet is being painted, and opens its painting again if it was kept. */
export function usePainting(sheet: Asset): Painting {
  const rootPath = useEditorStore(({ openedProject }) => openedProject?.rootPath);
  const sessionKey = paintingKey(rootPath, sheet.path);
  const isOn = useStudio((state) => state.isPainting);
  useEffect(() => {
    useStudio.setState({ sheetOnShow: sheet.path });
    if (hasUnsavedPixels(sessionKey)) useStudio.setState({ isPainting: true, isPlaying: false });
    return () => {
      useStudio.setState({ sheetOnShow: "" });
      leaveSession(sessionKey);
    };
  }, [sessionKey, sheet.path]);
  return { isOn: isOn && canBePainted(sheet), sessionKey };
}

/** Paintings are always saved as PNG files, so sheets in other formats can't be painted. */
const canBePainted = ({ path }: Asset) => /\.png$/i.test(path);

/** Asks before a painting is discarded that undo can't restore, because its file was changed, moved or not written. */
export const agreesToLose = ({ name }: Asset): boolean =>
  ask(`Discard your unsaved painting on "${name}"? This can't be undone.`);

/** Returns false if the author keeps the painting. */
function discardPainting(sheet: Asset, sessionKey: string): boolean {
  const unsaved = unsavedSession(sessionKey);
  if (unsaved && unsaved.revision !== pictureRevision(sheet.path)) {
    if (!agreesToLose(sheet)) return false;
    dropSession(sessionKey);
    return true;
  }
  unsaved?.discard();
  leaveSession(sessionKey);
  if (!unsaved) return true;
  const message = `Your unsaved painting on "${sheet.name}" was discarded. To restore it, press "Paint pixels", then "Undo".`;
  useEditorStore.getState().addOutput("info", message);
  return true;
}

export function PaintToggle({
  sheet,
  isReady,
  isOn,
  sessionKey,
}: Painting & { sheet: Asset; isReady: boolean }) {
  const isPng = canBePainted(sheet);
  const failure = useStore(paintingChanges, () => saveFailure(sessionKey));
  function toggle() {
    // A painting that is being saved is kept: if the save fails, the author can open it again.
    if (isOn && !isBeingSaved(sessionKey) && !discardPainting(sheet, sessionKey)) return;
    useStudio.setState(isOn ? { isPainting: false } : { isPainting: true, isPlaying: false });
  }
  return (
    <>
      {failure && (
        <span className="field-error" role="alert">
          {!isOn && "Your painting isn't saved. "}
          {failure}
        </span>
      )}
      <Button
        small
        aria-pressed={isOn}
        disabled={!isOn && !(isReady && isPng)}
        title={isPng ? undefined : "Only PNG sheets can be painted. Import this one as a PNG."}
        onClick={toggle}
      >
        {isOn ? "Close painting" : "Paint pixels"}
      </Button>
    </>
  );
}
