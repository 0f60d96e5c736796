/*
 * Sets up a game scene in one pass: animation helpers, visual layers, audio, menus and input come
 * first, then the map, fresh or from a save, and last the per-frame work and plugin hooks. The
 * steps store what they build on `scene` or `scene.world`, where later steps and callbacks read
 * it, so their order matters. Two helpers replace the engine's timekeeping for tweens and for
 * `time.now`. Audio, menus and the settings subscription are released through `onEnd`.
 */
import type { AccessibilitySettings } from "@halvane/shared/model/manifest";
import Phaser from "phaser";
import {
  applyAccessibilityToElement,
  settingsFromManifest,
  sharedAccessibilitySettingsStore,
} from "../core/accessibility-settings";
import { isDeferredAudio } from "../loading/assets-in-play";
import { AudioMixer } from "../sound/audio-mixer";
import { sharedAudioSettingsStore } from "../sound/audio-settings";
import { soundLevels, voiceClips } from "../sound/music-plan";
import { applyPluginConfiguration } from "../systems/events/running/plugin-hook-runner";
import { MenuStack } from "../ui/menus/menu-stack";
import { forgetUndrawnPictures, prepareTextures } from "../visual/assets/undrawn-pictures";
import { AnimationCatalog } from "../visual/figures/animation-catalog";
import { OverlayRenderer } from "../visual/figures/overlay-renderer";
import { StatusIndicators } from "../visual/figures/status-indicators";
import { MapRenderer } from "../visual/map/map-renderer";
import { ParallaxRenderer } from "../visual/map/parallax-renderer";
import { BattleAnimationPlayer } from "../visual/screen/battle-animation-player";
import { LightingLayer } from "../visual/screen/lighting-layer";
import { ParticleLayer } from "../visual/screen/particle-layer";
import { PictureLayer } from "../visual/screen/picture-layer";
import { ScreenEffects } from "../visual/screen/screen-effects";
import { ScreenPins } from "../visual/screen/screen-pins";
import { ScreenTransitions } from "../visual/screen/screen-transitions";
import { SHAKE_PER_INTENSITY, shakeCamera } from "./camera";
import { followFigures, headOf } from "./figures/figure-extras";
import { walkingSheets } from "./figures/upcoming-sheets";
import type { GameScene } from "./game-scene";
import { saveWhenHidden } from "./hidden-page";
import { createHud } from "./hud";
import { createInputs } from "./input/keyboard";
import { loadMap } from "./map-loading";
import { askBeforePageIsLeft } from "./menus/pause-menu";
import { keepPlayerOutOfWalls, stepPhysicsPerFrame } from "./player-steps";
import { rememberPaidQuests } from "./quests";
import { resumeFromSave } from "./resume-from-save";
import { revealGame } from "./reveal-game";
import { applySavedScreenState, capturedScreenState } from "./sky";
import { playFirstSfx } from "./sounds";

/**
 * The visual layers of one scene. All except `particles` are built with the same `pins`.
 */
export interface SceneLayers {
  pins: ScreenPins;
  mapRenderer: MapRenderer;
  parallax: ParallaxRenderer;
  screenEffects: ScreenEffects;
  lighting: LightingLayer;
  transitions: ScreenTransitions;
  particles: ParticleLayer;
  battleAnimations: BattleAnimationPlayer;
  pictures: PictureLayer;
}

/** Builds the game's world after the first assets have loaded or failed. */
export function createScene(scene: GameScene): void {
  const { bundle, state, world, ui } = scene;
  scene.cameras.main.setBackgroundColor(bundle.manifest.settings.display.backgroundColor);
  const catalog = new AnimationCatalog(bundle);
  world.animations = catalog;
  world.overlays = new OverlayRenderer(scene, catalog);
  world.statusIndicators = new StatusIndicators(scene, (sprite) => headOf(scene, sprite));
  keepTweensOnGameTime(scene);
  scene.layers = createLayers(scene);
  scene.onEnd(() => forgetUndrawnPictures(scene.textures));
  createAudio(scene);
  scene.menus = new MenuStack(ui.root, () => ui.takeFocus());
  scene.onEnd(() => scene.menus.destroy());
  // Must come after `scene.menus` is assigned: the function takes the menus out of the scene when
  // it is called, not on each frame.
  stopClockBehindMenus(scene);
  followAccessibilitySettings(scene);
  createInputs(scene);
  askBeforePageIsLeft(scene);
  saveWhenHidden(scene);

  // Copied before the map is loaded, because the map sets its own tint and weather. Without the
  // copy, the saved values would be lost by the time they are reapplied.
  const savedScreen = capturedScreenState(scene);
  rememberPaidQuests(scene);
  if (scene.isContinued) {
    resumeFromSave(scene);
    applySavedScreenState(scene, savedScreen);
  } else {
    loadMap(scene, state.currentMapId);
    scene.eventSystem.triggers.startGame();
  }
  createHud(scene);
  stepPhysicsPerFrame(scene);
  keepPlayerOutOfWalls(scene);
  scene.events.on(Phaser.Scenes.Events.POST_UPDATE, () => followFigures(scene));
  revealGame(scene, () => ui.setStatus("running"));
  // Comes before the first hook is fired, so that plugins are configured when it runs.
  applyPluginConfiguration(bundle, state);
  void scene.pluginHooks.fire(scene.isContinued ? "save-loaded" : "game-start");
  void prepareTextures(scene.textures, walkingSheets(scene));
}

/**
 * Runs tweens on the game's time. The engine uses the system's clock: if that is set back, tweens stop, and events
 * wait for them forever.
 */
function keepTweensOnGameTime({ events, tweens }: GameScene): void {
  let frameMs = 0;
  events.on(Phaser.Scenes.Events.PRE_UPDATE, (_time: number, deltaMs: number) => {
    frameMs = deltaMs;
  });
  // Replaces the method on this scene's tween manager. A frame of 16 ms moves tweens by 16 ms,
  // whatever the system's clock says.
  tweens.getDelta = () => frameMs;
}

/**
 * Stops the scene's clock during pauses, so that cooldowns continue where they were. The engine stops only its
 * timers, not `time.now`.
 */
function stopClockBehindMenus({ game, events, time, menus }: GameScene): void {
  // PRE_UPDATE comes before the engine's clock writes `now` in the same frame, so the setter below
  // already sees whether a menu blocks the game.
  events.on(Phaser.Scenes.Events.PRE_UPDATE, () => {
    time.paused = menus.isBlocking;
  });
  let hasStoodStill = false;
  // Pauses of the whole game: a hidden window, or a battle that waits for the player.
  game.events.on(Phaser.Core.Events.RESUME, () => {
    hasStoodStill = true;
  });
  let { now } = time;
  // The last time the engine wrote, while `now` is the time the scene sees. They drift apart by
  // the length of the pauses.
  let engineTime = now;
  Object.defineProperty(time, "now", {
    get: () => now,
    set(next: number) {
      // Only the step since the last write counts. If both times are 1000 and a menu is open until
      // the engine writes 5000, `now` stays 1000; the next write, 5016, makes it 1016. After a
      // pause of the whole game, the first write is skipped, since its step contains the
      // standstill.
      if (!time.paused && !hasStoodStill) now += next - engineTime;
      hasStoodStill = false;
      // Also runs during pauses. Otherwise the whole pause would be added with the first step
      // after it.
      engineTime = next;
    },
  });
}

function createLayers(scene: GameScene): SceneLayers {
  const pins = new ScreenPins(scene);
  const particles = new ParticleLayer(scene);
  return {
    pins,
    mapRenderer: new MapRenderer(scene, scene.bundle, pins),
    parallax: new ParallaxRenderer(scene, pins),
    screenEffects: new ScreenEffects(scene, pins),
    lighting: new LightingLayer(scene, pins),
    transitions: new ScreenTransitions(scene, pins),
    particles,
    battleAnimations: new BattleAnimationPlayer(scene, pins, {
      // Looks up the mixer in `scene.world` when the sound is played, so the layers can be built
      // before the audio.
      playSound: (assetId, volume) => playFirstSfx(scene, [assetId], volume),
      shakeCamera: (durationMs, intensity) => shakeCamera(scene, durationMs, intensity * SHAKE_PER_INTENSITY),
      // Takes out the two fields that the particle layer isn't given and converts the spread to
      // radians: 90 degrees become about 1.57.
      emitParticles: ({ type: _type, attachmentId: _attachment, spreadDegrees, ...burst }, x, y) =>
        particles.emit({ ...burst, x, y, spread: (spreadDegrees * Math.PI) / 180, direction: 0 }),
    }),
    pictures: new PictureLayer(scene, pins),
  };
}

function createAudio(scene: GameScene): void {
  const { bundle, findAddress } = scene.dependencies;
  const audio = new AudioMixer(scene, sharedAudioSettingsStore());
  const pieces = bundle.assets.filter(isDeferredAudio);
  // Each deferred piece is registered with a function, so its address is looked up only when the
  // mixer asks for it.
  audio.setDeferredAudio(new Map(pieces.map((asset) => [asset.id, () => findAddress(asset)])));
  audio.setSoundLevels(soundLevels(bundle));
  audio.setVoiceClips(voiceClips(bundle));
  scene.world.audio = audio;
  scene.onEnd(() => {
    audio.destroy();
    // Sound helpers such as `playFirstSfx` skip a missing mixer, so late callbacks stay silent
    // instead of reaching the destroyed one.
    scene.world.audio = undefined;
  });
}

function followAccessibilitySettings(scene: GameScene): void {
  const store = sharedAccessibilitySettingsStore();
  const apply = (settings: AccessibilitySettings) => {
    scene.accessibility = settings;
    scene.ui.setTextSpeed(settings.textSpeed, settings.instantText);
    applyAccessibilityToElement(scene.ui.root, settings);
  };
  // The project's defaults go in before the settings are read, so the first `apply` already
  // includes them.
  store.applyDefaults(settingsFromManifest(scene.bundle.manifest));
  apply(store.settings);
  // `subscribe` returns the function that ends the subscription. The store is shared, so without
  // this it would go on calling `apply` for a scene that has ended.
  scene.onEnd(store.subscribe(apply));
}
