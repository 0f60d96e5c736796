import type { AnimationClip } from "@halvane/shared/model/animations";
import { useEditorStore } from "../store/editor-store";
import { toolTab } from "../store/workspace-tabs";
import { nearestClip } from "./studio-choice";
import { useStudio } from "./studio-state";

/** The studio's tab names the clip on show, so that the author comes back to it from other tools. */
export function chooseClip(sheetId: string, clip: AnimationClip | undefined): void {
  const { openTab, setInspectorSelection } = useEditorStore.getState();
  setInspectorSelection({ type: "asset", id: sheetId });
  openTab({ ...toolTab("animation"), resourceId: clip?.id });
}

/** Opens a clip from another tool. Its properties are on show, unless its sheet has unsaved strokes. */
export function openClip(sheetId: string, clip: AnimationClip): void {
  useStudio.setState({ isPainting: false });
  chooseClip(sheetId, clip);
}

/** Another sheet shows the same action and facing, if it has them. */
export function chooseSheet(sheetId: string, shown: AnimationClip | undefined): void {
  const clips = useEditorStore.getState().openedProject?.bundle.animations ?? [];
  const ofSheet = clips.filter(({ assetId }) => assetId === sheetId);
  chooseClip(sheetId, nearestClip(ofSheet, shown ?? { action: "idle", direction: "south" }));
}
