import {
  addClipFrame,
  duplicateClipFrame,
  moveClipFrame,
  removeClipFrame,
} from "@halvane/shared/animation/clip-frames";
import { mirroredDirection, withMirroredClip } from "@halvane/shared/animation/mirror-clip";
import type { AnimationClip } from "@halvane/shared/model/animations";
import { flushSync } from "react-dom";
import { Button } from "../../form/button";
import { keepInSight } from "../../form/keep-in-sight";
import { NumberField } from "../../form/number-field";
import { useEditorStore } from "../../store/editor-store";
import { chooseClip } from "../choose-clip";
import { replaceClip } from "../edit-clip";
import { selectFrame, usePosition, useStudio } from "../studio-state";

const DEEPEST_ONION_SKIN = 4;

function mirrorClip(clip: AnimationClip): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  const result = openedProject && withMirroredClip(openedProject.bundle.animations, clip);
  if (!result) return;
  mutateBundle("Mirror animation clip", (bundle) => {
    bundle.animations = result.clips;
  });
  chooseClip(clip.assetId, result.mirrored);
}

export function FrameTools({ clip }: { clip: AnimationClip }) {
  const position = usePosition(clip);
  const onionDepth = useStudio((state) => state.onionDepth);
  const opposite = mirroredDirection(clip.direction);
  const last = clip.frames.length - 1;

  function move(to: number) {
    replaceClip(clip.id, "Move frame", (stored) => moveClipFrame(stored, position, to));
    selectFrame(clip, position);
  }
  return (
    <div className="frame-tools" role="toolbar" aria-label="Frame editing">
      <Button
        small
        data-once
        onClick={({ currentTarget }) => {
          flushSync(() => replaceClip(clip.id, "Add frame", addClipFrame));
          // Scrolls to the new frame. The current frame stays selected.
          keepInSight(currentTarget.closest(".timeline")!.querySelector(".timeline-frame:last-child"));
        }}
      >
        ＋ Frame
      </Button>
      <Button
        small
        data-once
        onClick={() =>
          replaceClip(clip.id, "Duplicate frame", (stored) => duplicateClipFrame(stored, position))
        }
      >
        Duplicate
      </Button>
      <Button
        small
        data-once
        disabled={last === 0}
        onClick={() => {
          replaceClip(clip.id, "Delete frame", (stored) => removeClipFrame(stored, position));
          selectFrame(clip, Math.max(0, position - 1));
        }}
      >
        Delete
      </Button>
      <Button
        small
        disabled={position === 0}
        title="Move the frame earlier"
        aria-label="Move the frame earlier"
        onClick={() => move(position - 1)}
      >
        ◀
      </Button>
      <Button
        small
        disabled={position === last}
        title="Move the frame later"
        aria-label="Move the frame later"
        onClick={() => move(position + 1)}
      >
        ▶
      </Button>
      <NumberField
        inline
        label="Onion skin"
        title="How many neighboring frames are shown faintly while you paint pixels"
        min={0}
        max={DEEPEST_ONION_SKIN}
        whole
        value={onionDepth}
        onChange={(depth) => useStudio.setState({ onionDepth: depth })}
      />
      <Button
        small
        disabled={!opposite}
        title={
          opposite
            ? "Create the opposite-facing clip by flipping this one"
            : "North and south face the camera, so they have no mirror"
        }
        onClick={() => mirrorClip(clip)}
      >
        Mirror to {opposite ?? "—"}
      </Button>
    </div>
  );
}
