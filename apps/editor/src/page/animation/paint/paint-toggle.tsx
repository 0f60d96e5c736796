import type { Asset } from "@halvane/shared/model/assets";
import { useEffect } from "react";
import { useStore } from "zustand";
import { ask } from "../../form/ask";
import { Button } from "../../form/button";
import { pictureRevision, pictureWritten } from "../../images/asset-image";
import { useEditorStore } from "../../store/editor-store";
import { useStudio } from "../studio-state";
import {
  dropSession,
  hasUnsavedPixels,
  isBeingSaved,
  isKept,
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

/**
 * Discards unsaved pixels. Undo restores them, unless the file was changed, moved or deleted: the editor then asks
 * first. Returns false if the author keeps them.
 */
export function discardPainting(sheet: Asset, sessionKey: string): boolean {
  const unsaved = unsavedSession(sessionKey);
  if (!unsaved || unsaved.revision === pictureRevision(sheet.path)) {
    unsaved?.discard();
    return true;
  }
  if (!ask(`Discard your unsaved painting on "${sheet.name}"? This can't be undone.`)) return false;
  dropSession(sessionKey);
  // Loads the file again, because it may have been put back.
  pictureWritten(sheet);
  return true;
}

/** Returns false if the author keeps the painting open. */
function closePainting(sheet: Asset, sessionKey: string): boolean {
  const hadUnsaved = hasUnsavedPixels(sessionKey);
  if (!discardPainting(sheet, sessionKey)) return false;
  leaveSession(sessionKey);
  if (hadUnsaved && isKept(sessionKey)) {
    const message = `Your unsaved painting on "${sheet.name}" was discarded. To restore it, press "Paint pixels", then "Undo".`;
    useEditorStore.getState().addOutput("info", message);
  }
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
    if (isOn && !isBeingSaved(sessionKey) && !closePainting(sheet, sessionKey)) return;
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
