import type { AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";
import { createViewState } from "../view-state/create-view-state";

export const OVERLAY_SWITCHES = [
  ["origin", "Origin"],
  ["shadow", "Shadow"],
  ["layers", "Weapon & effect layers"],
  ["body", "Body collision"],
  ["hurt", "Hurtboxes"],
  ["attack", "Attack hitboxes"],
  ["interaction", "Interaction areas"],
  ["detection", "Detection areas"],
  ["attachments", "Attachment points"],
  ["pixelGrid", "Pixel grid"],
] as const;

export type OverlaySwitches = Record<(typeof OVERLAY_SWITCHES)[number][0], boolean>;

const switchesWhere = (isOn: (key: keyof OverlaySwitches) => boolean) =>
  Object.fromEntries(OVERLAY_SWITCHES.map(([key]) => [key, isOn(key)])) as OverlaySwitches;

/** The switches that show the character as in the game. */
export const NO_MARKS = switchesWhere((key) => key === "shadow" || key === "layers");

interface StudioState {
  isPlaying: boolean;
  /** The clip of the current frame. Another clip starts with its first frame. */
  clipId: string;
  position: number;
  /** The clip's frames when `position` was set. */
  frames: readonly AnimationFrame[];
  /** The zoom that the author has set. Until then, the character is as large as fits. */
  chosenZoom: number | undefined;
  fittingZoom: number;
  comparesDirections: boolean;
  onionDepth: number;
  isPainting: boolean;
  /** The path of the studio's sheet; empty while another tool is open. */
  sheetOnShow: string;
  switches: OverlaySwitches;
}

/** The maximum automatic zoom, so that a tiny character isn't enlarged to fill the stage. */
export const LARGEST_FITTING_ZOOM = 4;

/** The view state of the studio, with the current frame and painting. */
export const useStudio = createViewState<StudioState>({
  isPlaying: true,
  clipId: "",
  position: 0,
  frames: [],
  chosenZoom: undefined,
  fittingZoom: LARGEST_FITTING_ZOOM,
  comparesDirections: false,
  onionDepth: 0,
  isPainting: false,
  sheetOnShow: "",
  switches: switchesWhere((key) => key !== "pixelGrid"),
});

export const PREVIEW_ZOOM = { min: 1, max: 7, step: 1 };

export const zoomOnShow = ({ chosenZoom, fittingZoom }: StudioState) => chosenZoom ?? fittingZoom;

export function showFrame(clip: AnimationClip, position: number): void {
  useStudio.setState({ clipId: clip.id, position, frames: clip.frames });
}

/** Shows a frame and pauses playback there. */
export function selectFrame(clip: AnimationClip, position: number): void {
  showFrame(clip, position);
  pausePlayback();
}

export const pausePlayback = () => useStudio.setState({ isPlaying: false });

/** The index of the current frame. If the frame is moved, even by undo, the index follows it. */
export function positionIn(
  { id, frames }: AnimationClip,
  shown: Pick<StudioState, "clipId" | "position" | "frames">,
): number {
  if (shown.clipId !== id) return 0;
  const moved = shown.frames === frames ? -1 : frames.indexOf(shown.frames[shown.position]!);
  return moved < 0 ? Math.min(shown.position, frames.length - 1) : moved;
}

export function usePosition(clip: AnimationClip): number {
  return useStudio((state) => positionIn(clip, state));
}
