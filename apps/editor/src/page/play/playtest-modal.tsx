import { createRuntimeState } from "@halvane/runtime/core/new-game";
import { asParsed } from "@halvane/runtime/core/parse-project";
import type { GameController, GameOptions } from "@halvane/runtime/create-game";
import { keepScreenOn } from "@halvane/runtime/input/keep-screen-on";
import { neededAssetsOf } from "@halvane/runtime/loading/needed-assets";
import { warmUpAudio } from "@halvane/runtime/sound/audio-context";
import { asInBuild } from "@halvane/runtime/standalone/records-in-play";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { useCallback, useEffect, useMemo, useRef, useState } from "react";
import { failureMessage } from "../../bridge/failure-message";
import { hasPaintedSheets } from "../animation/paint/paint-session";
import { Button } from "../form/button";
import { platformKeys } from "../form/command-key";
import { Checkbox } from "../form/controls";
import { Modal } from "../form/modal";
import { readAssetBlob } from "../images/asset-image";
import { parsedProject } from "../store/check-project";
import { useEditorStore } from "../store/editor-store";
import { createViewState } from "../view-state/create-view-state";
import { readAssetUrls } from "./asset-urls";
import { type PlaytestMode, playtestBundle } from "./playtest-bundle";
import { forgetStoppedEvents, reportStoppedEvent } from "./stopped-events";
import "./playtest.css";

/** Stops the playtest from anywhere, even from the game's menus. Games can't use this key. */
export const STOP_KEY = "F8";

interface PlaytestProps {
  onClose: () => void;
}

const CONTROLS =
  "WASD / arrows move · Shift runs · E or Enter interacts · Space or Z melee · Q ranged · R dodge · F guard · 1–4 items · Tab party · Esc or M pause · F3 debug · F5 / F9 save & load";

const RUNNING_WITHOUT_PAINTING =
  "Running. The game doesn't show your painted pixels yet, because the sheet isn't saved.";

export function GamePlaytest({ onClose }: PlaytestProps) {
  return <PlaytestModal mode="game" onClose={onClose} />;
}

export function MapPlaytest({ onClose }: PlaytestProps) {
  return <PlaytestModal mode="current-map" onClose={onClose} />;
}

const usePlaytestView = createViewState({ debug: false });

/** Runs the open project as a game inside the editor. The game never changes the project. */
function PlaytestModal({ mode, onClose }: PlaytestProps & { mode: PlaytestMode }) {
  const project = useEditorStore((state) => state.openedProject?.bundle);
  const activeMapId = useEditorStore((state) => state.activeMapId);
  const addOutput = useEditorStore((state) => state.addOutput);
  const host = useRef<HTMLDivElement>(null);
  const [status, setStatus] = useState("Preparing runtime…");
  const { debug } = usePlaytestView();
  const [restarts, setRestarts] = useState(0);
  const bundle = useMemo(
    () => (project ? playtestBundle(project, mode, activeMapId) : undefined),
    [project, mode, activeMapId],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: `restarts` starts the game again.
  useEffect(() => {
    const element = host.current;
    if (!element || !bundle) return;
    const stopping = new AbortController();
    const stopped = stopping.signal;
    let controller: GameController | undefined;
    const fail = (failure: unknown) => {
      if (stopped.aborted) return;
      const message = failureMessage(failure, "Could not start playtest.");
      setStatus(message);
      addOutput("error", message);
    };
    // Playtests have no title screen, so returning to it restarts the game.
    const onReturnToTitle = () => setRestarts((count) => count + 1);
    startGame(element, bundle, { debug, onReturnToTitle, onFailure: fail }, stopped)
      .then((started) => {
        if (!started) return;
        if (stopped.aborted) return started.destroy();
        controller = started;
        if (debug) window.halvaneGame = started;
        const { rootPath } = useEditorStore.getState().openedProject!;
        setStatus(hasPaintedSheets(rootPath) ? RUNNING_WITHOUT_PAINTING : "Running");
        addOutput("success", `Playtest started${mode === "current-map" ? " from current map" : ""}.`);
      })
      .catch(fail);
    return () => {
      stopping.abort();
      controller?.destroy();
      delete window.halvaneGame;
      element.replaceChildren();
    };
  }, [bundle, debug, restarts, mode, addOutput]);

  useEffect(keepScreenOn, []);

  const stop = useCallback(() => {
    addOutput("info", "Playtest stopped.");
    onClose();
  }, [addOutput, onClose]);
  useEffect(() => {
    const stopByKey = (event: KeyboardEvent) => event.key === STOP_KEY && !event.repeat && stop();
    // Registered before the game's listeners, because its menus and questions capture all keys.
    window.addEventListener("keydown", stopByKey, true);
    return () => window.removeEventListener("keydown", stopByKey, true);
  }, [stop]);
  const restart = () => {
    setStatus("Restarting…");
    setRestarts((count) => count + 1);
  };

  return (
    <Modal
      id="playtest"
      title={`Playtest · ${mode === "current-map" ? "Current Map" : "Entire Game"}`}
      wide
      closeOnEscape={false}
      onClose={stop}
      footer={
        <>
          <span className="playtest-status" role="status">
            {status}
          </span>
          <Checkbox
            label="Debug overlays"
            title={platformKeys("Restarts the game. Press F3 to switch them without a restart.")}
            checked={debug}
            onChange={(debug) => usePlaytestView.setState({ debug })}
          />
          <Button onClick={restart}>Restart</Button>
          <span className="panel-note">
            <kbd>{platformKeys(STOP_KEY)}</kbd> stops
          </span>
          <Button look="danger" aria-keyshortcuts={STOP_KEY} onClick={stop}>
            Stop Playtest
          </Button>
        </>
      }
    >
      <div
        ref={host}
        className="playtest-host"
        data-testid="playtest-host"
        data-own-input
        role="application"
        aria-label="Game"
        tabIndex={-1}
      />
      <p className="panel-note">{platformKeys(CONTROLS)}</p>
    </Modal>
  );
}

/** Starts the game, or returns undefined if the playtest was closed while its files were loading. */
async function startGame(
  element: HTMLElement,
  project: ProjectBundle,
  options: Pick<GameOptions, "debug" | "onReturnToTitle" | "onFailure">,
  stopped: AbortSignal,
): Promise<GameController | undefined> {
  // Imported on demand: the game engine is large, and the editor starts faster without it.
  const engine = import("@halvane/runtime/create-game");
  warmUpAudio();
  // Authors who test a scene again press F9 right after F6, before there is a game to handle it.
  let loadsSave = false;
  const noticeQuickLoad = ({ key }: KeyboardEvent) => {
    if (key === "F9") loadsSave = true;
  };
  window.addEventListener("keydown", noticeQuickLoad, { capture: true, signal: stopped });
  const bundle = asInBuild(asParsed(parsedProject(project)));
  const { startingMapId, startingActorId } = bundle.manifest.settings;
  if (!bundle.maps.some((map) => map.id === startingMapId)) {
    throw new Error(
      "The starting map no longer exists. Open another map, or choose the starting map in the Project Settings.",
    );
  }
  if (!bundle.database.actors.some((actor) => actor.id === startingActorId)) {
    throw new Error(
      "The starting actor no longer exists. Choose the starting actor in the Project Settings.",
    );
  }
  forgetStoppedEvents();
  const [{ createHalvGame }, { urls, unreadable }] = await Promise.all([
    engine,
    readAssetUrls(neededAssetsOf(bundle).toContinue(createRuntimeState(bundle))),
  ]);
  if (stopped.aborted) return undefined;
  reportUnreadable(unreadable);
  const controller = createHalvGame(element, bundle, {
    ...options,
    isPlaytest: true,
    assetUrls: urls,
    readAddress: (asset) => readAddress(asset, stopped),
    onEventFailure: reportStoppedEvent,
  });
  if (loadsSave) controller.load();
  // Moves the focus from the "Play" button to the game.
  element.focus({ preventScroll: true });
  return controller;
}

async function readAddress(asset: Asset, stopped: AbortSignal): Promise<string> {
  try {
    return asset.type === "image"
      ? await readPictureUrl(asset, stopped)
      : await window.halvane.readAssetDataUrl(asset.path);
  } catch (failure) {
    reportUnreadable([asset]);
    throw failure;
  }
}

/** Returns a short URL: the data URL of a photo from a camera would interrupt the game for a moment. */
async function readPictureUrl({ path }: Asset, stopped: AbortSignal): Promise<string> {
  const url = URL.createObjectURL(await readAssetBlob(path));
  const revoke = () => URL.revokeObjectURL(url);
  if (stopped.aborted) revoke();
  else stopped.addEventListener("abort", revoke);
  return url;
}

function reportUnreadable(assets: readonly Asset[]): void {
  if (assets.length === 0) return;
  const paths = assets.map(({ path }) => path).join(", ");
  useEditorStore.getState().addOutput("error", `These files are missing from the playtest: ${paths}`);
}
