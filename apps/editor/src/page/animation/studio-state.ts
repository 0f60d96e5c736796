import type { AnimationClip } from "@halvane/shared/model/animations";
import { create } from "zustand";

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

/** The figure as it stands in the game. */
export const NO_MARKS: OverlaySwitches = {
  origin: false,
  shadow: true,
  layers: true,
  body: false,
  hurt: false,
  attack: false,
  interaction: false,
  detection: false,
  attachments: false,
  pixelGrid: false,
};

interface StudioState {
  isPlaying: boolean;
  /** The frame on show, and the clip that it belongs to: another clip begins with its first. */
  clipId: string;
  position: number;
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

const initialState: StudioState = {
  isPlaying: true,
  clipId: "",
  position: 0,
  chosenZoom: undefined,
  fittingZoom: LARGEST_FITTING_ZOOM,
  comparesDirections: false,
  onionDepth: 0,
  isPainting: false,
  sheetOnShow: "",
  switches: {
    ...NO_MARKS,
    origin: true,
    body: true,
    hurt: true,
    attack: true,
    interaction: true,
    detection: true,
    attachments: true,
  },
};

/** How the studio shows things; the project holds none of it. */
export const useStudio = create<StudioState>()(() => initialState);

/** For an author who looks at another tool; the zoom that he has set is there again when he comes back. */
export const resetStudio = () => useStudio.setState(({ chosenZoom }) => ({ ...initialState, chosenZoom }));

export const zoomOnShow = ({ chosenZoom, fittingZoom }: StudioState) => chosenZoom ?? fittingZoom;

export function showFrame(clip: AnimationClip, position: number): void {
  useStudio.setState({ clipId: clip.id, position });
}

/** Stops playback there. */
export function selectFrame(clip: AnimationClip, position: number): void {
  useStudio.setState({ clipId: clip.id, position, isPlaying: false });
}

export const pausePlayback = () => useStudio.setState({ isPlaying: false });

export function positionIn(clip: AnimationClip, { clipId, position }: StudioState): number {
  return clipId === clip.id ? Math.min(position, clip.frames.length - 1) : 0;
}

/** The position of the frame on show. */
export function usePosition(clip: AnimationClip): number {
  return useStudio((state) => positionIn(clip, state));
}
