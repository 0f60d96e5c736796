import { clipDuration } from "@halvane/shared/animation/clip-playback";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { type CSSProperties, useRef } from "react";
import type { AssetImage } from "../../images/asset-image";
import { useListMemory } from "../../view-state/list-memory";
import { FrameThumbnail } from "../frame-thumbnail";
import type { PaintSession } from "../paint/paint-session";
import { positionIn, selectFrame, useStudio } from "../studio-state";
import { describeFrame, isCancelable, legendOf, lettersOf, MARKERS, phaseAt } from "./frame-markers";
import { FrameTools } from "./frame-tools";

interface TimelineProps {
  clip: AnimationClip | undefined;
  sheet: Asset;
  picture: AssetImage | undefined;
  /** The sheet's painting, while it is open. */
  painted: PaintSession | undefined;
}

export function Timeline({ clip, ...shown }: TimelineProps) {
  return (
    <section className="timeline" aria-label="Frame timeline">
      <header>
        <h3>Frame timeline</h3>
        <span className="muted">{clip ? `${clipDuration(clip)} ms` : "No clip"}</span>
        {clip && <Legend clip={clip} />}
      </header>
      {clip && <FrameTools clip={clip} />}
      {clip && <Frames clip={clip} {...shown} />}
    </section>
  );
}

function Frames({ clip, ...shown }: TimelineProps & { clip: AnimationClip }) {
  const list = useRef<HTMLDivElement>(null);
  const selected = useStudio((state) => (state.isPlaying ? undefined : positionIn(clip, state)));
  useListMemory(list, `timeline ${clip.id}`, selected);
  return (
    <div ref={list} className="timeline-frames">
      {clip.frames.map((_, position) => (
        <FrameButton key={position} clip={clip} position={position} {...shown} />
      ))}
    </div>
  );
}

function Legend({ clip }: { clip: AnimationClip }) {
  const markers = legendOf(clip);
  if (!markers) return <span className="timeline-legend muted">Markers are read by the runtime</span>;
  return (
    <span className="timeline-legend">
      {markers.map((marker) => (
        <span key={marker} style={{ "--marker": MARKERS[marker].color } as CSSProperties}>
          {MARKERS[marker].name}
        </span>
      ))}
    </span>
  );
}

interface FrameButtonProps extends TimelineProps {
  clip: AnimationClip;
  position: number;
}

/**
 * Reads the current frame from the store itself, so that playback re-renders two buttons instead of the whole
 * timeline.
 */
function FrameButton({ clip, position, ...shown }: FrameButtonProps) {
  const isShown = useStudio((state) => positionIn(clip, state) === position);
  const frame = clip.frames[position]!;
  const phase = phaseAt(clip, position);
  const description = describeFrame(clip, position);
  return (
    <button
      type="button"
      className="timeline-frame"
      title={description}
      aria-label={description}
      aria-current={isShown}
      onClick={() => selectFrame(clip, position)}
    >
      {isCancelable(clip, position) && <i className="bar-top" style={{ background: MARKERS.cancel.color }} />}
      <FrameThumbnail {...shown} cell={frame.frame} mirrored={clip.mirrored ?? false} />
      <span className="timeline-frame-words">
        {position + 1}
        <b>{lettersOf(frame)}</b>
      </span>
      {phase && <i className="bar-bottom" style={{ background: MARKERS[phase].color }} />}
    </button>
  );
}
