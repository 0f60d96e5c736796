import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { useLayoutEffect } from "react";
import { Checkbox } from "../../form/controls";
import { keepInSight } from "../../form/keep-in-sight";
import { NumberField } from "../../form/number-field";
import { OVERLAY_SWITCHES, pausePlayback, usePosition, useStudio } from "../studio-state";
import { BoxSection } from "./box-section";
import { type EditedFrame, editClipAt, editFrame } from "./edit-frame";
import { EventSection } from "./event-section";
import { PointSection } from "./point-section";

const DEFAULT_FRAME_SIZE = 64;

/** The properties of the current frame, and how its clip plays. */
export function FrameInspector({ clip, sheet }: { clip: AnimationClip; sheet: Asset }) {
  const edited = { clip, position: usePosition(clip) };
  const { frameWidth = DEFAULT_FRAME_SIZE, frameHeight = DEFAULT_FRAME_SIZE } = sheet.metadata;
  const cell = { frameWidth, frameHeight };
  const { boxes, attachments, events } = clip.frames[edited.position]!;
  const cards = boxes.length + attachments.length + events.length;
  // After a box, point or event has been added, scrolls down until its new fields and the "Add" button are visible.
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls only when the number of cards changes.
  useLayoutEffect(() => keepInSight(document.activeElement as HTMLElement), [cards]);
  return (
    <>
      {/* Pauses playback when a field gets the focus, because the frame would change while the author types. */}
      <section className="stack" aria-label="Current frame" onFocus={pausePlayback}>
        <BoxSection edited={edited} cell={cell} />
        <PointSection edited={edited} cell={cell} />
        <EventSection edited={edited} cell={cell} />
        <PlaybackSection {...edited} />
      </section>
      <OverlaySection />
      <FrameData {...edited} />
    </>
  );
}

function PlaybackSection(edited: EditedFrame) {
  const { clip, position } = edited;
  return (
    <section className="stack">
      <h4>Playback</h4>
      <Checkbox
        label="Loop animation"
        checked={clip.loop}
        onChange={(isChecked) => editClipAt(edited, "Change animation loop", { loop: isChecked })}
      />
      <Checkbox
        label="Hold final frame"
        checked={clip.holdFinalFrame}
        onChange={(isChecked) =>
          editClipAt(edited, "Change final frame behavior", {
            holdFinalFrame: isChecked,
            endBehavior: isChecked ? "hold" : "idle",
          })
        }
      />
      <NumberField
        label="Frame duration (ms)"
        min={16}
        max={10_000}
        whole
        value={clip.frames[position]!.durationMs}
        onChange={(durationMs) =>
          editFrame(
            edited,
            "Change frame duration",
            { durationMs },
            `animation-duration:${clip.id}:${position}`,
          )
        }
      />
    </section>
  );
}

function OverlaySection() {
  const switches = useStudio((state) => state.switches);
  return (
    <section>
      <h4>Overlays</h4>
      <div className="overlay-switches">
        {OVERLAY_SWITCHES.map(([key, label]) => (
          <Checkbox
            key={key}
            label={label}
            checked={switches[key]}
            onChange={(isChecked) => useStudio.setState({ switches: { ...switches, [key]: isChecked } })}
          />
        ))}
      </div>
    </section>
  );
}

function FrameData({ clip, position }: EditedFrame) {
  const { frame, boxes, attachments, events } = clip.frames[position]!;
  return (
    <section className="stack">
      <h4>Current frame data</h4>
      <dl className="properties">
        <dt>Atlas frame</dt>
        <dd>{frame}</dd>
        <dt>Boxes</dt>
        <dd>{boxes.length}</dd>
        <dt>Attachments</dt>
        <dd>{attachments.length}</dd>
        <dt>Events</dt>
        <dd>{events.length}</dd>
      </dl>
      <div className="button-row">
        {events.map(({ type }, index) => (
          <span key={index} className="badge">
            {type}
          </span>
        ))}
        {events.length === 0 && <span className="muted">No markers on this frame.</span>}
      </div>
    </section>
  );
}
