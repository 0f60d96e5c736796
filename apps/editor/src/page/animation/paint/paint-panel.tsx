import { onionSkinFrames } from "@halvane/shared/animation/onion-skin";
import { cellPosition, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { type ReactNode, useEffect, useMemo, useRef } from "react";
import { useStore } from "zustand";
import { Button } from "../../form/button";
import { useEditorStore } from "../../store/editor-store";
import { useScrollMemory } from "../../view-state/scroll-memory";
import { PreviewCanvas } from "../preview/preview-canvas";
import { positionIn, useStudio } from "../studio-state";
import { BrushSettings } from "./brush-settings";
import { PaintCanvas } from "./paint-canvas";
import { countChanges, type PaintSession } from "./paint-session";
import { PaintToolbar } from "./paint-toolbar";
import { PalettePanel } from "./palette-panel";
import { sharedPixelsNote } from "./shared-pixels-note";
import { showChangedFrame } from "./show-changed-frame";
import { captureUndoKeys } from "./undo-in-painting";
import { saveSheet } from "./write-sheet";
import "./paint-panel.css";

interface PaintPanelProps {
  sheet: Asset;
  clip: AnimationClip | undefined;
  session: PaintSession;
  onRevert: () => void;
  /** The button that closes the painting. It is shown beside the save buttons. */
  children: ReactNode;
}

/** Paints a sheet, one frame at a time, and plays the clip beside it. */
export function PaintPanel({ sheet, clip, session, onRevert, children }: PaintPanelProps) {
  useEffect(() => captureUndoKeys(session), [session]);
  useEffect(
    () =>
      session.progress.subscribe(({ undone }, before) => {
        if (clip && undone !== before.undone) showChangedFrame(sheet, session.canvas, clip, undone);
      }),
    [sheet, session, clip],
  );
  const { frame, onionSkins } = usePaintedCells(sheet, session, clip);
  const isSaving = useStore(session.progress, (progress) => progress.isSaving);
  const position = useStudio((state) => (clip ? positionIn(clip, state) : 0));
  const bundle = useEditorStore(({ openedProject }) => openedProject?.bundle);
  const sharedNote = useMemo(
    () => bundle && sharedPixelsNote(bundle, sheet, clip, position),
    [bundle, sheet, clip, position],
  );

  const side = useRef<HTMLDivElement>(null);
  useScrollMemory(side, "paint settings");

  return (
    <div className="paint-panel">
      <PaintToolbar session={session} frame={frame} disabled={isSaving} />
      <PaintCanvas session={session} frame={frame} onionSkins={onionSkins} />
      <div ref={side} className="paint-side">
        {clip && <PaintedPreview clip={clip} sheet={sheet} session={session} />}
        <BrushSettings />
        <PalettePanel session={session} frame={frame} disabled={isSaving} />
      </div>
      <SaveBar
        session={session}
        sharedNote={sharedNote}
        onSave={() => void saveSheet(sheet, session)}
        onRevert={onRevert}
      >
        {children}
      </SaveBar>
    </div>
  );
}

function usePaintedCells(sheet: Asset, { canvas }: PaintSession, clip: AnimationClip | undefined) {
  const position = useStudio((state) => (clip ? positionIn(clip, state) : 0));
  const depth = useStudio((state) => state.onionDepth);
  return useMemo(() => {
    const grid = spriteSheetGrid(sheet, canvas);
    const regionAt = (index: number) => {
      const corner = cellPosition(grid, clip?.frames[index]?.frame ?? 0);
      return { ...corner, width: grid.frameWidth, height: grid.frameHeight };
    };
    const skins = clip ? onionSkinFrames(clip, position, depth) : [];
    const onionSkins = skins.map(({ index, opacity }) => ({ ...regionAt(index), opacity }));
    return { frame: regionAt(position), onionSkins };
  }, [sheet, canvas, clip, position, depth]);
}

function PaintedPreview({
  clip,
  sheet,
  session,
}: {
  clip: AnimationClip;
  sheet: Asset;
  session: PaintSession;
}) {
  const changes = useStore(session.progress, countChanges);
  return (
    <div className="paint-preview">
      <PreviewCanvas clip={clip} sheet={sheet} image={session.canvas} revision={changes} plain />
    </div>
  );
}

interface SaveBarProps {
  session: PaintSession;
  /** The note about other frames and assets that the strokes also change. */
  sharedNote: string | undefined;
  onSave: () => void;
  onRevert: () => void;
  children: ReactNode;
}

function SaveBar({ session, sharedNote, onSave, onRevert, children }: SaveBarProps) {
  const { isDirty, isSaving } = useStore(session.progress);
  return (
    <div className="paint-save row">
      <Button small look="primary" data-action="paint-save" disabled={!isDirty || isSaving} onClick={onSave}>
        {isSaving ? "Saving…" : "Save sheet"}
      </Button>
      <Button small data-action="paint-revert" disabled={!isDirty || isSaving} onClick={onRevert}>
        Revert
      </Button>
      {isDirty && <span className="muted">Unsaved pixel changes</span>}
      {sharedNote && <span className="ellipsis muted">{sharedNote}</span>}
      <span className="spacer" />
      {children}
    </div>
  );
}
