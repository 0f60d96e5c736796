import type { AnimationClip } from "@halvane/shared/model/animations";
import { useEditorStore } from "../store/editor-store";
import { toolTab } from "../store/workspace-tabs";
import { nearestClip } from "./studio-choice";
import { useStudio } from "./studio-state";

/**
 * Shows a clip in the studio. The studio's tab stores the clip, so that it is still selected after a visit to another
 * tool.
 */
export function chooseClip(sheetId: string, clip: AnimationClip | undefined): void {
  const { openTab, setInspectorSelection } = useEditorStore.getState();
  setInspectorSelection({ type: "asset", id: sheetId });
  openTab({ ...toolTab("animation"), resourceId: clip?.id });
}

/** Opens a clip from another tool. Shows its properties, or the sheet's painting if that has unsaved pixels. */
export function openClip(sheetId: string, clip: AnimationClip): void {
  useStudio.setState({ isPainting: false });
  chooseClip(sheetId, clip);
}

/** Selects another sheet, with the same action and direction if it has them. */
export function chooseSheet(sheetId: string, shown: AnimationClip | undefined): void {
  const clips = useEditorStore.getState().openedProject?.bundle.animations ?? [];
  const ofSheet = clips.filter(({ assetId }) => assetId === sheetId);
  chooseClip(sheetId, nearestClip(ofSheet, shown ?? { action: "idle", direction: "south" }));
}
