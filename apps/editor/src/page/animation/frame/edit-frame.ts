import type { AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";
import { applyChange, type Change, editRecord } from "../../store/edit-record";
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
  change: Change<AnimationClip>,
  groupKey?: string,
): void {
  selectFrame(clip, position);
  editRecord("animations", clip.id, label, change, groupKey);
}

export function editFrame(
  edited: EditedFrame,
  label: string,
  change: Change<AnimationFrame>,
  groupKey?: string,
): void {
  editClipAt(edited, label, ({ frames }) => applyChange(frames[edited.position], change), groupKey);
}
