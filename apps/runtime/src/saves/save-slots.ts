import type { GameScene } from "../scenes/game-scene";

// Slots are counted from 0. Games cannot be saved or loaded yet.

export function saveGame(_scene: GameScene, _slot: number): void {}

export function loadSave(_scene: GameScene, _slot: number): void {}
