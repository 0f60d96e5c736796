import type { WeatherKind } from "@halvane/shared/model/event-values";
import { colorToNumber } from "./colors";

type Range = readonly [least: number, most: number];

export interface WeatherProfile {
  /** The number of particles per 100,000 square pixels of the view. */
  density: number;
  /** In pixels per second. */
  speedX: Range;
  speedY: Range;
  size: Range;
  width: number;
  alpha: Range;
  shape: "streak" | "flake" | "blob";
  color: number;
  haze: number;
}

export interface WeatherParticle {
  /** In pixels from the view's upper left corner. */
  x: number;
  y: number;
  size: number;
  alpha: number;
  velocityX: number;
  velocityY: number;
}

export interface WeatherView {
  width: number;
  height: number;
  /** The view's position on the map. Particles stay over the same ground while the view moves. */
  x: number;
  y: number;
}

export const WEATHER_PROFILES: Record<Exclude<WeatherKind, "none">, WeatherProfile> = {
  rain: {
    density: 26,
    speedY: [520, 700],
    speedX: [-60, -20],
    size: [10, 18],
    width: 1,
    alpha: [0.25, 0.5],
    shape: "streak",
    color: colorToNumber("#c9dcf0"),
    haze: 0,
  },
  storm: {
    density: 44,
    speedY: [900, 1180],
    speedX: [-260, -160],
    size: [16, 30],
    width: 2,
    alpha: [0.3, 0.62],
    shape: "streak",
    color: colorToNumber("#dce9fb"),
    haze: 0.06,
  },
  snow: {
    density: 18,
    speedY: [40, 110],
    speedX: [-30, 30],
    size: [2, 4],
    width: 2,
    alpha: [0.5, 0.95],
    shape: "flake",
    color: colorToNumber("#ffffff"),
    haze: 0,
  },
  fog: {
    density: 7,
    speedY: [-6, 6],
    speedX: [10, 34],
    size: [90, 220],
    width: 0,
    alpha: [0.08, 0.18],
    shape: "blob",
    color: colorToNumber("#d8d8e4"),
    haze: 0.26,
  },
  ash: {
    density: 9,
    speedY: [25, 70],
    speedX: [-45, 15],
    size: [1, 3],
    width: 2,
    alpha: [0.3, 0.7],
    shape: "flake",
    color: colorToNumber("#e6d3b8"),
    haze: 0.04,
  },
};
const DENSITY_AREA = 100_000;
/** The space beyond each edge of the view where particles wrap around to the other side. */
const MARGIN = 48;

/** Simulates the weather's particles; `WeatherDrawing` draws them. */
export class WeatherField {
  readonly #random: () => number;
  readonly #particles: WeatherParticle[] = [];
  #kind: WeatherKind = "none";
  #drawnKind: WeatherKind = "none";
  #target = 0;
  #level = 0;
  /** Change of the level per millisecond. */
  #ramp = Number.POSITIVE_INFINITY;
  #viewX = 0;
  #viewY = 0;

  constructor(random: () => number = Math.random) {
    this.#random = random;
  }

  /** The requested weather. */
  get kind(): WeatherKind {
    return this.#kind;
  }

  /** The weather on the screen. If the weather was set to "none", the old one stays until it has faded out. */
  get profile(): WeatherProfile | undefined {
    return this.#drawnKind === "none" ? undefined : WEATHER_PROFILES[this.#drawnKind];
  }

  get level(): number {
    return this.#level;
  }

  get haze(): number {
    return (this.profile?.haze ?? 0) * this.#level;
  }

  get particles(): readonly WeatherParticle[] {
    return this.#particles;
  }

  /** Sets the weather. A different kind replaces the old one at once and fades in from zero. */
  set(kind: WeatherKind, intensity: number, durationMs: number): void {
    const snaps = durationMs <= 0;
    this.#target = kind === "none" ? 0 : Math.min(1, Math.max(0, intensity));
    this.#kind = kind;
    if (kind !== "none" && kind !== this.#drawnKind) {
      this.#particles.length = 0;
      this.#level = 0;
      this.#drawnKind = kind;
    }
    this.#ramp = snaps ? Number.POSITIVE_INFINITY : Math.abs(this.#target - this.#level) / durationMs;
    if (snaps) this.#move(0);
  }

  update(deltaMs: number, view: WeatherView): void {
    this.#move(deltaMs);
    const seconds = deltaMs / 1000;
    const right = view.width + MARGIN;
    const bottom = view.height + MARGIN;
    const driftX = this.#viewX - view.x;
    const driftY = this.#viewY - view.y;
    this.#viewX = view.x;
    this.#viewY = view.y;
    this.#populate(view);
    for (const particle of this.#particles) {
      particle.x = wrapped(particle.x + particle.velocityX * seconds + driftX, right);
      particle.y = wrapped(particle.y + particle.velocityY * seconds + driftY, bottom);
    }
  }

  #move(deltaMs: number): void {
    const step = this.#ramp * deltaMs;
    const distance = this.#target - this.#level;
    const arrives = this.#ramp === Number.POSITIVE_INFINITY || Math.abs(distance) <= step;
    this.#level = arrives ? this.#target : this.#level + Math.sign(distance) * step;
    if (this.#level <= 0 && this.#kind === "none") this.#drawnKind = "none";
  }

  #populate({ width, height }: WeatherView): void {
    const { profile } = this;
    const area = Math.max(1, width * height);
    const wanted = profile ? Math.round((profile.density * area * this.#level) / DENSITY_AREA) : 0;
    if (this.#particles.length > wanted) this.#particles.length = wanted;
    while (profile && this.#particles.length < wanted) {
      this.#particles.push({
        x: this.#between([-MARGIN, width + MARGIN]),
        y: this.#between([-MARGIN, height + MARGIN]),
        size: this.#between(profile.size),
        alpha: this.#between(profile.alpha),
        velocityX: this.#between(profile.speedX),
        velocityY: this.#between(profile.speedY),
      });
    }
  }

  #between([least, most]: Range): number {
    return least + this.#random() * (most - least);
  }
}

/** Wraps a particle around to the other edge, even if the view has jumped far. */
function wrapped(place: number, end: number): number {
  if (place >= -MARGIN && place <= end) return place;
  const span = end + MARGIN;
  return ((((place + MARGIN) % span) + span) % span) - MARGIN;
}
