import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { useMemo, useRef } from "react";
import { useStore } from "zustand";
import { useShallow } from "zustand/react/shallow";
import { failureMessage } from "../../bridge/failure-message";
import { useAssetImage } from "../images/use-asset-image";
import { useEditorStore } from "../store/editor-store";
import { tabOnShow } from "../store/workspace-tabs";
import { useScrollMemory } from "../view-state/scroll-memory";
import { ActionList } from "./action-list";
import { FrameInspector } from "./frame/frame-inspector";
import { PaintPanel } from "./paint/paint-panel";
import { paintingChanges, sheetsInPainting } from "./paint/paint-session";
import { PaintToggle, usePainting } from "./paint/paint-toggle";
import { usePaintSession } from "./paint/use-paint-session";
import { DirectionComparison } from "./preview/direction-comparison";
import { PreviewCanvas, usePlayback } from "./preview/preview-canvas";
import { type StudioChoice, studioChoice } from "./studio-choice";
import { usePosition, useStudio } from "./studio-state";
import { StudioToolbar } from "./studio-toolbar";
import { Timeline } from "./timeline/timeline";
import { SheetTransferPanel } from "./transfer/sheet-transfer-panel";
import "./animation-studio.css";

function useStudioChoice(): StudioChoice | undefined {
  const rootPath = useEditorStore(({ openedProject }) => openedProject?.rootPath ?? "");
  const assets = useEditorStore(({ openedProject }) => openedProject?.bundle.assets);
  const animations = useEditorStore(({ openedProject }) => openedProject?.bundle.animations);
  const inPainting = useStore(
    paintingChanges,
    useShallow(() => sheetsInPainting(rootPath)),
  );
  const clipId = useEditorStore((state) => tabOnShow(state)?.resourceId);
  // The tab stores only a clip. A sheet without clips is found through the last selected asset.
  const sheetId = useEditorStore(({ lastRecords }) => lastRecords.asset);
  const heroSheetId = useEditorStore(({ openedProject }) => {
    const { database, manifest } = openedProject?.bundle ?? {};
    return database?.actors.find(({ id }) => id === manifest?.settings.startingActorId)?.spriteAssetId;
  });
  return useMemo(
    () =>
      assets && animations && studioChoice({ assets, animations }, clipId, sheetId, inPainting, heroSheetId),
    [assets, animations, clipId, sheetId, inPainting, heroSheetId],
  );
}

export function SpriteAnimationEditor() {
  const choice = useStudioChoice();
  const isPainting = useStudio((state) => state.isPainting);
  usePlayback(choice?.clip);
  if (!choice) return <div className="empty-state">No project is open.</div>;
  const { sheet, clips, clip, clipsOfSet } = choice;
  if (!sheet) {
    return (
      <div className="empty-state">
        <p>This project has no sprite sheets with frame metadata.</p>
        <p>Import a picture in the Asset Manager.</p>
      </div>
    );
  }
  return (
    <div className="tool">
      <StudioToolbar {...choice} />
      <div className="animation-studio tool-columns" data-painting={isPainting}>
        <ActionList key={sheet.id} sheetId={sheet.id} clips={clips} clip={clip} />
        <Stage sheet={sheet} clip={clip} clipsOfSet={clipsOfSet} />
        {!isPainting && <Properties sheet={sheet} clip={clip} />}
      </div>
      <StatusBar sheet={sheet} clip={clip} />
    </div>
  );
}

interface ShownClip {
  sheet: Asset;
  clip: AnimationClip | undefined;
}

function Properties({ sheet, clip }: ShownClip) {
  const panel = useRef<HTMLElement>(null);
  useScrollMemory(panel, "animation properties");
  return (
    <aside ref={panel} className="frame-inspector side-panel stack" aria-label="Animation properties">
      <h3>Animation properties</h3>
      <small className="muted selectable">{clip?.id ?? "No clip"}</small>
      {clip ? <FrameInspector clip={clip} sheet={sheet} /> : <p>Select an animation clip.</p>}
    </aside>
  );
}

function Stage({ sheet, clip, clipsOfSet }: ShownClip & Pick<StudioChoice, "clipsOfSet">) {
  const { image: picture, failure } = useAssetImage(sheet);
  const comparesDirections = useStudio((state) => state.comparesDirections);
  const painting = usePainting(sheet);
  const { session, revert } = usePaintSession(painting, sheet, picture);
  const stage = useRef<HTMLDivElement>(null);
  useScrollMemory(stage, "animation stage");
  const toggle = <PaintToggle sheet={sheet} isReady={picture !== undefined} {...painting} />;
  return (
    <div className="studio-center">
      {failure && (
        <p className="notice" role="alert">
          {failureMessage(failure, "The sprite sheet could not be loaded.")}
        </p>
      )}
      <div ref={stage} className="studio-stage">
        {!picture && !session && !failure && <p className="muted">Loading sprite sheet...</p>}
        {session && (
          <PaintPanel sheet={sheet} clip={clip} session={session} onRevert={revert}>
            {toggle}
          </PaintPanel>
        )}
        {picture && !clip && !painting.isOn && (
          <p className="muted">This sheet has no clips yet. Cut one from it in the Asset Manager.</p>
        )}
        {comparesDirections && clip && !painting.isOn && (
          <DirectionComparison clips={clipsOfSet} action={clip.action} sheet={sheet} picture={picture} />
        )}
        {!comparesDirections && clip && picture && !painting.isOn && (
          <PreviewCanvas clip={clip} sheet={sheet} image={picture.image} />
        )}
      </div>
      {!session && (
        <footer className="stage-bar row">
          {clip ? <Caption clip={clip} /> : <span className="muted">{sheet.name} · Frame 0 / 0</span>}
          <span className="spacer" />
          {toggle}
        </footer>
      )}
      {picture && !painting.isOn && <SheetTransferPanel key={sheet.id} sheet={sheet} image={picture.image} />}
      <Timeline clip={clip} sheet={sheet} picture={picture} painted={session} />
    </div>
  );
}

function Caption({ clip }: { clip: AnimationClip }) {
  const position = usePosition(clip);
  return (
    <>
      <span className="ellipsis">{clip.name}</span>
      <span className="muted">
        Frame {position + 1} / {clip.frames.length}
      </span>
    </>
  );
}

function StatusBar({ sheet, clip }: ShownClip) {
  const { frameWidth = 0, frameHeight = 0 } = sheet.metadata;
  return (
    <footer className="studio-status row panel-note">
      <span>
        {frameWidth} x {frameHeight}px frames
      </span>
      {clip && (
        <span>
          {clip.frames.length} frames - {clip.direction}
        </span>
      )}
      <span>Nearest-neighbor preview</span>
    </footer>
  );
}
