import type { VisualDirection } from "../../../model/directions";

/** How the player sees a figure that faces a direction. */
export interface View {
  /** How much of the figure's width is visible: 1 from the front or behind, 0 from the side. */
  readonly depth: number;
  /** 1 faces right on the screen, -1 left, 0 toward or away from the player. */
  readonly facing: -1 | 0 | 1;
  /** Whether the figure is seen from behind. */
  readonly away: boolean;
  /** Whether the figure is seen exactly from the side, with one arm hidden. */
  readonly profile: boolean;
}

const DIAGONAL_DEPTH = 0.55;

const view = (depth: number, facing: View["facing"], away = false): View => ({
  depth,
  facing,
  away,
  profile: depth === 0,
});

const VIEWS: Readonly<Record<VisualDirection, View>> = {
  south: view(1, 0),
  north: view(1, 0, true),
  east: view(0, 1),
  west: view(0, -1),
  southeast: view(DIAGONAL_DEPTH, 1),
  southwest: view(DIAGONAL_DEPTH, -1),
  northeast: view(DIAGONAL_DEPTH, 1, true),
  northwest: view(DIAGONAL_DEPTH, -1, true),
};

export const viewOf = (direction: VisualDirection): View => VIEWS[direction];
