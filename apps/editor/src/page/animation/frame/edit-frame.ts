import type { AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";
import { applyChange, type Change, editRecord } from "../../store/edit-record";
import { selectFrame } from "../studio-state";

/** The frame at `position` in the clip. */
export interface EditedFrame {
  clip: AnimationClip;
  position: number;
}

/** Pauses playback at this frame, so that the frame stays visible, and then edits the clip. */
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
