import "./visual/spared-graphics-test";

import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { RandomSource } from "@halvane/shared/rules/random";
import Phaser from "phaser";
import { failureText } from "./core/failure-text";
import { createRuntimeState } from "./core/new-game";
import { parseProject } from "./core/parse-project";
import type { RuntimeState } from "./core/runtime-state";
import { applyThemeStyles } from "./core/theme-styles";
import { createDebugInterface, type DebugInterface } from "./debug-interface";
import { FileRequests } from "./loading/file-requests";
import { waitForPlayer } from "./scenes/battle/wait-for-player";
import { type EventFailure, GameScene } from "./scenes/game-scene";
import { tellOfLostPicture } from "./scenes/lost-picture";
import { loadSave, quickLoad, quickSave, saveGame } from "./scenes/save-slots";
import { openSpeakers } from "./sound/speakers";
import { asInBuild } from "./standalone/records-in-play";
import { isKeyboardOutside } from "./ui/give-focus";
import { RuntimeUi } from "./ui/runtime-ui";
import { type AssetUrls, addressFinder, assetResolver } from "./visual/assets/asset-address";
import { drawForbiddenPictures } from "./visual/forbidden-pictures";
import { framePicture } from "./visual/screen/picture-frame";

export interface GameOptions {
  /** Played and changed in place; a new game when absent. */
  initialState?: RuntimeState;
  /** That state comes from a save. */
  isContinued?: boolean;
  debug?: boolean;
  /** Unless false, F3 shows and hides the debug overlay. */
  hasDebugKey?: boolean;
  /** Given a fixed one, a fight goes the same way again. */
  random?: RandomSource;
  assetUrls?: AssetUrls;
  /** Answers the address of a file that has none in `assetUrls`, once the game wants it. */
  readAddress?: (asset: Asset) => Promise<string>;
  /** For a game whose files have been asked for before it begins. */
  files?: FileRequests;
  onStateChanged?: (state: RuntimeState) => void;
  /** A command stopped its event; the game goes on. */
  onEventFailure?: (failure: EventFailure) => void;
  onReturnToTitle?: () => void;
  /** The world could not be built. Without it the message is shown over the game. */
  onFailure?: (error: unknown) => void;
}

export interface GameController {
  game: Phaser.Game;
  state: RuntimeState;
  save(slot?: number): void;
  load(slot?: number): void;
  debug?: DebugInterface;
  /** Ends the game and gives the element back as it was. */
  destroy(): void;
}

declare global {
  interface Window {
    /** The running game while its debug tools are on, for whoever looks for a fault in it. */
    halvaneGame?: GameController;
  }
}

/** A frame rarely holds more. The engine makes room for a full batch beforehand, several times, at every start. */
const PICTURES_IN_A_BATCH = 2048;

/** Starts a game of the project inside the element. It loads its assets and begins on its own. */
export function createHalvGame(
  container: HTMLElement,
  rawBundle: unknown,
  options: GameOptions = {},
): GameController {
  const bundle = asInBuild(parseProject(rawBundle));
  const state = options.initialState ?? createRuntimeState(bundle);
  const { debug = false } = options;
  const assetUrls = { ...options.assetUrls };
  const assetAddress = assetResolver(bundle, assetUrls);
  const findAddress = addressFinder(assetUrls, options.readAddress);
  applyThemeStyles(container, bundle.visualTheme, assetAddress);
  container.classList.add("halv-runtime-root");
  container.lang = bundle.manifest.defaultLanguage;
  const canvasHost = document.createElement("div");
  canvasHost.className = "halv-runtime-canvas";
  container.append(canvasHost);
  const ui = new RuntimeUi(container);
  const scene = new GameScene({
    bundle,
    state,
    ui,
    debug,
    hasDebugKey: options.hasDebugKey ?? true,
    isContinued: options.isContinued ?? false,
    random: options.random ?? Math.random,
    files: options.files ?? new FileRequests(findAddress),
    findAddress,
    assetAddress,
    onStateChanged: options.onStateChanged ?? (() => {}),
    onFailure: options.onFailure ?? ((error) => ui.showToast(failureText(error), "error")),
    ...(options.onEventFailure && { onEventFailure: options.onEventFailure }),
    ...(options.onReturnToTitle && { onReturnToTitle: options.onReturnToTitle }),
  });

  const onKeyDown = (event: KeyboardEvent) => {
    if (event.repeat || (event.key !== "F5" && event.key !== "F9")) return;
    // Nothing to save yet: whoever loads a page again that seems to hang keeps his last save.
    if (event.key === "F5" && !scene.hasBeenSeen) return;
    event.preventDefault();
    if (event.key === "F5") quickSave(scene);
    else quickLoad(scene);
  };
  window.addEventListener("keydown", onKeyDown, true);

  const removeFrame = framePicture(container, bundle.manifest.settings.display.resolution, () => {
    ui.refit();
    // The engine would only look for itself now and then.
    if (game.isBooted && game.scale.getParentBounds()) game.scale.refresh();
  });
  const speakers = openSpeakers();
  const game = new Phaser.Game({
    ...gameConfig(bundle, canvasHost, scene, debug),
    ...(speakers && { audio: { context: speakers } }),
  });
  game.events.once(Phaser.Core.Events.DESTROY, () => {
    releaseGraphics(game);
    // The engine still speaks to them in this very step.
    queueMicrotask(() => void speakers?.close());
  });
  waitForPlayer(game, scene);
  tellOfLostPicture(game, scene);
  let destroyed = false;
  return {
    game,
    state,
    save: (slot = 0) => saveGame(scene, slot),
    load: (slot = 0) => loadSave(scene, slot),
    ...(debug && { debug: createDebugInterface(scene) }),
    destroy() {
      if (destroyed) return;
      destroyed = true;
      window.removeEventListener("keydown", onKeyDown, true);
      scene.pluginHooks.abandon();
      scene.eventSystem.abandonRuns();
      // A menu that leads back to a dialog does so while there still is one to close.
      scene.menus?.closeAll();
      ui.destroy();
      game.destroy(true);
      removeFrame();
      canvasHost.remove();
      container.classList.remove("halv-runtime-root");
      container.removeAttribute("lang");
      applyThemeStyles(container, undefined, () => undefined);
    },
  };
}

/** A page has only a few graphics contexts, and the browser would free this one when it likes. */
function releaseGraphics({ renderer }: Phaser.Game): void {
  if (!(renderer instanceof Phaser.Renderer.WebGL.WebGLRenderer)) return;
  const context = renderer.gl.getExtension("WEBGL_lose_context");
  // The renderer still puts its things away in this very step.
  queueMicrotask(() => context?.loseContext());
}

function gameConfig(
  bundle: ProjectBundle,
  parent: HTMLElement,
  scene: GameScene,
  debug: boolean,
): Phaser.Types.Core.GameConfig {
  const { resolution, backgroundColor, pixelPerfect } = bundle.manifest.settings.display;
  const isWholePage = window.parent === window;
  return {
    type: Phaser.AUTO,
    banner: false,
    backgroundColor,
    autoFocus: !isKeyboardOutside(),
    render: { batchSize: PICTURES_IN_A_BATCH },
    pixelArt: pixelPerfect,
    roundPixels: pixelPerfect,
    // The engine would count every frame as a short one for a while after each start: slow machines crawl.
    fps: { panicMax: 0 },
    physics: { default: "arcade", arcade: { gravity: { x: 0, y: 0 }, debug } },
    input: {
      // The game reads keys and pads itself: only so can they be kept from the page around it.
      keyboard: false,
      gamepad: false,
      // Wheel and fingers go on scrolling that page.
      mouse: { preventDefaultWheel: isWholePage },
      touch: { capture: isWholePage },
    },
    // Browsers queue requests by themselves; the engine would start the next ones only a frame later.
    loader: { maxParallelDownloads: Number.POSITIVE_INFINITY },
    scale: {
      parent,
      width: resolution.width,
      height: resolution.height,
      mode: Phaser.Scale.FIT,
      autoCenter: Phaser.Scale.CENTER_BOTH,
    },
    callbacks: { preBoot: drawForbiddenPictures },
    scene,
  };
}
