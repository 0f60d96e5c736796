import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import type { GameScene } from "../game-scene";
import { playSfxFrom } from "../sounds";

/** The library's sounds for what a fight is made of. A project without them fights in silence. */
const SOUNDS = {
  swing: ["asset-sfx-attack", 0.45],
  shot: ["asset-sfx-bow-shot", 0.6],
  spell: ["asset-sfx-cast", 0.6],
  cut: ["asset-sfx-sword-hit", 0.7],
  pierce: ["asset-sfx-pierce-hit", 0.7],
  enemyFalls: ["asset-sfx-enemy-die", 0.7],
  partyHurt: ["asset-sfx-damage", 0.7],
  block: ["asset-sfx-guard", 0.7],
  parry: ["asset-sfx-parry", 0.8],
} as const;

type BattleSound = keyof typeof SOUNDS;

export function playBattleSound(scene: GameScene, sound: BattleSound, source: Point): void {
  const [assetId, volume] = SOUNDS[sound];
  playSfxFrom(scene, assetId, volume, source);
}

/** What an action sounds like as it begins, unless its pictures bring sounds of their own. */
export function playActionSound(scene: GameScene, clip: AnimationClip, skill: Skill, source: Point): void {
  if (clip.frames.some(({ events }) => events.some(({ type }) => type === "sound"))) return;
  playBattleSound(
    scene,
    skill.category === "magic" ? "spell" : skill.projectileAssetId ? "shot" : "swing",
    source,
  );
}
