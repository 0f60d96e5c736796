import type { Asset } from "@halvane/shared/model/assets";
import { useEffect } from "react";
import { useStore } from "zustand";
import { Button } from "../../form/button";
import { useEditorStore } from "../../store/editor-store";
import { useStudio } from "../studio-state";
import { closePainting } from "./discard-painting";
import {
  hasUnsavedPixels,
  isBeingSaved,
  leaveSession,
  paintingChanges,
  paintingKey,
  saveFailure,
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
