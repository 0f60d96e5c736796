import type { ScreenTransition } from "@halvane/shared/model/manifest";
import Phaser from "phaser";
import { DEPTH } from "../figures/depths";
import { colorToNumber } from "./colors";
import { LastingTween } from "./lasting-tween";
import { PiercedCover } from "./pierced-cover";
import type { ScreenPins } from "./screen-pins";
import { softDisc } from "./soft-discs";

type Style = Exclude<ScreenTransition["style"], "none">;

const IRIS_SIZE = 256;
const CLEAR_IRIS_SHARE = 0.88;
const EASE = { fade: "Linear", wipe: "Quad.easeInOut", iris: "Quad.easeInOut" } satisfies Record<
  Style,
  string
>;

/**
 * Screen transitions: closes the screen before the scene changes, for example to another map, and opens it
 * afterwards.
 */
export class ScreenTransitions {
  readonly #scene: Phaser.Scene;
  readonly #pins: ScreenPins;
  readonly #curtain: Phaser.GameObjects.Rectangle;
  readonly #moving: LastingTween;
  #iris: PiercedCover | undefined;
  /** From 0 (open) to 1 (closed) and 2 (open again). */
  #progress = { value: 0 };
  #active = false;
  #opening = Promise.resolve();
  /** Increases when another game is loaded, so that the old game's transitions stop. */
  #game = 0;

  constructor(scene: Phaser.Scene, pins: ScreenPins) {
    this.#scene = scene;
    this.#pins = pins;
    this.#curtain = pins.addCover(scene, DEPTH.transition);
    this.#moving = new LastingTween(scene);
  }

  /** True while the screen is covered, opening or closing. */
  get active(): boolean {
    return this.#active;
  }

  get isClosed(): boolean {
    return this.#active && this.#progress.value === 1;
  }

  /**
   * Resolves when the screen is open again, or at once if it hasn't begun to open. Undefined without a transition.
   */
  untilOpen(): Promise<void> | undefined {
    return this.#active ? this.#opening : undefined;
  }

  /** Closes the screen, runs `body` and opens the screen again, even if `body` fails. */
  async run(transition: ScreenTransition, body: () => unknown): Promise<void> {
    await this.close(transition);
    try {
      await body();
    } finally {
      await this.open(transition);
    }
  }

  async close(transition: ScreenTransition): Promise<void> {
    const { style, durationMs } = transition;
    if (style === "none" || durationMs <= 0) return;
    const game = this.#game;
    // If the next transfer follows at once, wait until the screen is fully open, because the closing animation starts
    // with an open screen.
    await this.#opening;
    if (game !== this.#game) return;
    this.#active = true;
    await this.#move(transition, style, 0, 1);
  }

  open(transition: ScreenTransition): Promise<void> {
    if (this.#active) this.#opening = this.#open(transition);
    return this.#opening;
  }

  /** Opens the screen at once, because another game is loaded. */
  abandon(): void {
    this.#game += 1;
    this.#moving.stop();
    this.#uncover();
    this.#opening = Promise.resolve();
  }

  async #open(transition: ScreenTransition): Promise<void> {
    const { style, durationMs } = transition;
    const game = this.#game;
    if (style !== "none" && durationMs > 0) {
      await this.#untilDrawn();
      if (game !== this.#game) return;
      await this.#move(transition, style, 1, 2);
    }
    this.#uncover();
  }

  #uncover(): void {
    this.#curtain.setAlpha(0);
    this.#iris?.hide();
    this.#active = false;
  }

  /**
   * Waits until the new map is drawn. Building the map takes a while, and the transition would otherwise skip its
   * first frames.
   */
  #untilDrawn(): Promise<void> {
    const { events } = this.#scene;
    return new Promise((resolve) => {
      events.once(Phaser.Scenes.Events.RENDER, () => {
        events.once(Phaser.Scenes.Events.RENDER, () => resolve());
      });
    });
  }

  #move({ color, durationMs }: ScreenTransition, style: Style, from: number, to: number): Promise<void> {
    this.#progress.value = from;
    const show = () => this.#show(style, color, this.#progress.value);
    show();
    return this.#moving.run({
      targets: this.#progress,
      value: to,
      duration: durationMs,
      ease: EASE[style],
      onUpdate: show,
    });
  }

  #show(style: Style, color: string, progress: number): void {
    const closed = 1 - Math.abs(1 - progress);
    if (style === "iris") {
      this.#showIris(color, closed);
      return;
    }
    this.#curtain.setFillStyle(colorToNumber(color)).setAlpha(style === "fade" ? closed : 1);
    // A wipe moves in the same direction when it closes and opens.
    const shift = style === "wipe" ? (progress - 1) * this.#curtain.width : 0;
    this.#pins.pin(this.#curtain, shift - this.#pins.margin, -this.#pins.margin, 1);
  }

  #showIris(color: string, closed: number): void {
    const { width, height } = this.#pins.camera;
    this.#iris ??= new PiercedCover(this.#scene, this.#pins, DEPTH.transition, irisMask(this.#scene));
    this.#iris.fill(color, 1);
    // A fully open iris is clear up to the screen's corners, so that hiding it causes no visible jump.
    const radius = (Math.hypot(width, height) / 2 / CLEAR_IRIS_SHARE) * (1 - closed);
    if (radius > 0.5) this.#iris.pierce(width / 2, height / 2, radius, 1);
    this.#iris.show();
  }
}

function irisMask(scene: Phaser.Scene): string {
  return softDisc(scene, "engine:iris-mask", IRIS_SIZE, [
    [0, 1],
    [CLEAR_IRIS_SHARE, 1],
    [0.9, 0.79],
    [0.92, 0.64],
    [0.94, 0.45],
    [0.96, 0.26],
    [0.98, 0.1],
    [1, 0],
  ]);
}
