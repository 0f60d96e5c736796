import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { SaveData } from "@halvane/shared/rules/save-data";
import { createRuntimeState } from "../core/new-game";
import type { RuntimeState } from "../core/runtime-state";
import type { GameController } from "../create-game";
import { applySaveToRuntimeState } from "../saves/save-conversion";
import { newestSave } from "../saves/saved-games";
import { wakeSound } from "../sound/wake-sound";
import { element } from "../ui/element";
import { askForFiles } from "../visual/assets/early-files";
import { showFailure } from "./failure-screen";
import { type LoadedProject, loadProject } from "./load-project";
import { TitleScreen } from "./title-screen";

/** The engine is large and wakes the graphics card, so the title does not wait for it. */
const loadEngine = () => import("../create-game");

/** The exported game: its title screen, and play until the player returns to it. */
export async function startStandaloneGame(host: HTMLElement): Promise<void> {
  try {
    const project = await loadProject();
    document.title = project.bundle.manifest.gameTitle;
    showTitle(host, project);
  } catch (error) {
    showFailure(host, error);
  }
}

function showTitle(host: HTMLElement, project: LoadedProject): void {
  const { bundle, assetUrls } = project;
  const save = newestSave(bundle);
  const start = (state: () => RuntimeState, isContinued = false) => {
    title.destroy();
    void play(host, project, state, isContinued);
    askForRest();
  };
  const title = new TitleScreen(bundle, assetUrls, {
    newGame: () => start(() => createRuntimeState(bundle)),
    ...(save && { continueGame: () => start(() => restoredState(bundle, save), true) }),
  });
  host.replaceChildren(title.root);
  title.focus();
  const askForRest = askForFiles(bundle, assetUrls);
  // The engine holds the page up as it loads: the title comes first, and a press on it counts at once.
  void title.shown.then(() => {
    if (title.root.isConnected) void wakeEngine();
  });
}

/** While the player reads. Anything that fails here is tried again when play begins, and shows then. */
async function wakeEngine(): Promise<void> {
  await loadEngine().catch(() => {});
  wakeSound();
}

function restoredState(bundle: ProjectBundle, save: SaveData): RuntimeState {
  const state = createRuntimeState(bundle);
  applySaveToRuntimeState(bundle, state, save);
  return state;
}

async function play(
  host: HTMLElement,
  project: LoadedProject,
  state: () => RuntimeState,
  isContinued: boolean,
): Promise<void> {
  const { bundle, assetUrls, debug } = project;
  const stage = element("div", "game-stage");
  stage.tabIndex = -1;
  let controller: GameController | undefined;
  const end = () => {
    controller?.destroy();
    delete window.halvaneGame;
  };
  const fail = (error: unknown) => {
    end();
    showFailure(host, error);
  };
  try {
    const { createHalvGame } = await loadEngine();
    host.replaceChildren(stage);
    controller = createHalvGame(stage, bundle, {
      initialState: state(),
      isContinued,
      assetUrls,
      debug,
      onReturnToTitle: () => {
        end();
        showTitle(host, project);
      },
      onFailure: fail,
    });
    if (debug) window.halvaneGame = controller;
    stage.focus({ preventScroll: true });
  } catch (error) {
    fail(error);
  }
}
