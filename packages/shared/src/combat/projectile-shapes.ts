/*
 * Gives a projectile its hit shape, either a circle from its body size or the skill's own hitbox
 * turned into the flight direction.
 */
import type { Skill } from "../model/skills";
import type { WorldShape } from "./hit-shapes";

/** The hit box of a projectile at (x, y). `angle` is its direction in radians. */
export function projectileCollisionShape(
  skill: Skill,
  x: number,
  y: number,
  angle: number,
  bodyWidth: number,
  bodyHeight: number,
): WorldShape {
  if (skill.executionMode !== "skill") {
    return { shape: "circle", x, y, radius: Math.max(4, Math.max(bodyWidth, bodyHeight) / 2) };
  }
  const { hitbox } = skill;
  const cosine = Math.cos(angle);
  const sine = Math.sin(angle);
  // Rotates the hitbox's center offset around (x, y).
  const centerX = x + hitbox.x * cosine - hitbox.y * sine;
  const centerY = y + hitbox.x * sine + hitbox.y * cosine;
  if (hitbox.shape === "circle") {
    return { shape: "circle", x: centerX, y: centerY, radius: hitbox.radius };
  }
  // World rectangles can't be tilted, so this is the upright box around the turned one. A 40×10
  // hitbox flying straight down becomes 10×40.
  const width = Math.abs(cosine) * hitbox.width + Math.abs(sine) * hitbox.height;
  const height = Math.abs(sine) * hitbox.width + Math.abs(cosine) * hitbox.height;
  return { shape: "rectangle", x: centerX - width / 2, y: centerY - height / 2, width, height };
}
