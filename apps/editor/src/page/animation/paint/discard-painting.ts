import type { Asset } from "@halvane/shared/model/assets";
import { ask } from "../../form/ask";
import { pictureRevision, pictureWritten } from "../../images/asset-image";
import { useEditorStore } from "../../store/editor-store";
import { dropSession, hasUnsavedPixels, isKept, leaveSession, unsavedSession } from "./paint-session";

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

/** Closes a painting and discards its unsaved pixels. Returns false if the author keeps it open. */
export function closePainting(sheet: Asset, sessionKey: string): boolean {
  const hadUnsaved = hasUnsavedPixels(sessionKey);
  if (!discardPainting(sheet, sessionKey)) return false;
  leaveSession(sessionKey);
  if (hadUnsaved && isKept(sessionKey)) {
    const message = `Your unsaved painting on "${sheet.name}" was discarded. To restore it, press "Paint pixels", then "Undo".`;
    useEditorStore.getState().addOutput("info", message);
  }
  return true;
}
