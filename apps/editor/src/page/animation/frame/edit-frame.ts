import type { AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";
import { editRecord } from "../../store/edit-record";
import { selectFrame } from "../studio-state";

/** One frame of a clip, and how its panels change it. */
export interface EditedFrame {
  clip: AnimationClip;
  position: number;
}

/** Playback stops at the frame first, so that it stays the one on show. */
export function editClipAt(
  { clip, position }: EditedFrame,
  label: string,
  change: (clip: AnimationClip) => void,
  groupKey?: string,
): void {
  selectFrame(clip, position);
  editRecord("animations", clip.id, label, change, groupKey);
}

export function editFrame(
  edited: EditedFrame,
  label: string,
  change: (frame: AnimationFrame) => void,
  groupKey?: string,
): void {
  const changeFrame = ({ frames }: AnimationClip) => {
    const frame = frames[edited.position];
    if (frame) change(frame);
  };
  editClipAt(edited, label, changeFrame, groupKey);
}
