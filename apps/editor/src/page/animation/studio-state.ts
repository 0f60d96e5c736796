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

/** The figure as it stands in the game. */
export const NO_MARKS = switchesWhere((key) => key === "shadow" || key === "layers");

interface StudioState {
  isPlaying: boolean;
  /** The frame on show, and the clip that it belongs to: another clip begins with its first. */
  clipId: string;
  position: number;
  /** The frames of the clip as they were then. */
  frames: readonly AnimationFrame[];
  /** What the author has set; until then the figure is shown as large as fits. */
  chosenZoom: number | undefined;
  fittingZoom: number;
  comparesDirections: boolean;
  onionDepth: number;
  isPainting: boolean;
  /** The path of the sheet in the studio; empty while the author looks at another tool. */
  sheetOnShow: string;
  switches: OverlaySwitches;
}

/** A figure of a few pixels need not fill the stage. */
export const LARGEST_FITTING_ZOOM = 4;

/** How the author left the studio, with its frame and its painting. */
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

export const zoomOnShow = ({ chosenZoom, fittingZoom }: StudioState) => chosenZoom ?? fittingZoom;

export function showFrame(clip: AnimationClip, position: number): void {
  useStudio.setState({ clipId: clip.id, position, frames: clip.frames });
}

/** Stops playback there. */
export function selectFrame(clip: AnimationClip, position: number): void {
  showFrame(clip, position);
  pausePlayback();
}

export const pausePlayback = () => useStudio.setState({ isPlaying: false });

/** The frame on show stays there wherever it is moved, also by undo. */
export function positionIn(
  { id, frames }: AnimationClip,
  shown: Pick<StudioState, "clipId" | "position" | "frames">,
): number {
  if (shown.clipId !== id) return 0;
  const moved = shown.frames === frames ? -1 : frames.indexOf(shown.frames[shown.position]!);
  return moved < 0 ? Math.min(shown.position, frames.length - 1) : moved;
}

/** The position of the frame on show. */
export function usePosition(clip: AnimationClip): number {
  return useStudio((state) => positionIn(clip, state));
}
