import type { AnimationClip } from "@halvane/shared/model/animations";
import { useEditorStore } from "../store/editor-store";

/** Replaces a clip with a changed copy, as one undo step. */
export function replaceClip(id: string, label: string, change: (clip: AnimationClip) => AnimationClip): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  const clips = openedProject?.bundle.animations ?? [];
  const position = clips.findIndex((clip) => clip.id === id);
  if (position < 0) return;
  const changed = change(clips[position]!);
  mutateBundle(label, (bundle) => {
    bundle.animations[position] = changed;
  });
}
