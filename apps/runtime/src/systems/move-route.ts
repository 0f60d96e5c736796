import type { VisualDirection } from "@halvane/shared/model/directions";
import type { MoveRouteStep } from "@halvane/shared/model/event-values";

export interface MoveRouteOptions {
  repeat: boolean;
  skipIfBlocked: boolean;
}

/** The live state of whoever walks a route; positions in pixels. */
export interface RouteTarget {
  x: number;
  y: number;
  direction: VisualDirection;
  /** Pixels per second. */
  speed: number;
  opacity: number;
  /** Moving plays the walk clip. */
  walking: boolean;
  /** Walls are ignored. */
  through: boolean;
  assetId?: string;
  animationSetId?: string;
}

/** An authored route on its way. */
export interface MoveRoute {
  readonly steps: readonly MoveRouteStep[];
  readonly options: MoveRouteOptions;
  readonly finished: boolean;
}

export interface MoveRouteEntry {
  route: MoveRoute;
  target: RouteTarget;
}
