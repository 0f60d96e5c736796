import type Phaser from "phaser";
import { DEPTH } from "../figures/depths";
import { ImagePool } from "./image-pool";
import { type ParticleBurst, ParticleField, particleProgress } from "./particle-field";
import { softDisc } from "./soft-discs";

const SPARK_SIZE = 8;
const LEAST_SIZE = 0.5;

/** Draws particles over the map, with pooled images. */
export class ParticleLayer {
  readonly #scene: Phaser.Scene;
  readonly #field: ParticleField;
  readonly #images: ImagePool;
  readonly #spark: string;

  constructor(scene: Phaser.Scene, random?: () => number) {
    this.#scene = scene;
    this.#field = new ParticleField(random);
    this.#images = new ImagePool(scene, scene.add.layer().setDepth(DEPTH.particles));
    this.#spark = spark(scene);
  }

  get count(): number {
    return this.#field.particles.length;
  }

  /** A missing picture is replaced by sparks. */
  emit(burst: ParticleBurst): void {
    const { assetId, ...sparks } = burst;
    this.#field.emit(assetId && this.#scene.textures.exists(assetId) ? burst : sparks);
  }

  update(deltaMs: number): void {
    this.#field.update(deltaMs);
    this.#draw();
  }

  clear(): void {
    this.#field.clear();
    this.#draw();
  }

  #draw(): void {
    this.#images.begin();
    for (const particle of this.#field.particles) {
      const { x, y, size, endScale, assetId, color } = particle;
      const progress = particleProgress(particle);
      const side = Math.max(LEAST_SIZE, size * (1 + (endScale - 1) * progress));
      const image = this.#images.take(assetId ?? this.#spark, color);
      image.setPosition(x, y).setDisplaySize(side, side);
      image.setAlpha(1 - progress ** 2);
    }
    this.#images.end();
  }
}

/** A solid core with a soft glow. */
function spark(scene: Phaser.Scene): string {
  return softDisc(scene, "engine:particle-spark", SPARK_SIZE, [
    [0, 1],
    [0.5, 1],
    [0.6, 0.45],
    [0.8, 0.45],
    [0.9, 0],
  ]);
}
