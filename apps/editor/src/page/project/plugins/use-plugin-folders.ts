import type { PluginManifest } from "@halvane/shared/model/plugins";
import { useCallback, useEffect, useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import type { PluginFolderReport } from "../../../bridge/operations";
import { useEditorStore } from "../../store/editor-store";
import { addPlugin, recordCollision, removePluginRecords } from "./plugin-edits";

const MOST_PLUGINS = 60;

const store = useEditorStore.getState;
const openFolder = () => store().openedProject?.rootPath;

/** The plugin folders of the open project, and the functions that install and remove plugins. */
export function usePluginFolders() {
  /** Undefined until the folders have been read. */
  const [folders, setFolders] = useState<PluginFolderReport[]>();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState("");

  const refresh = useCallback(async () => {
    try {
      setFolders(await window.halvane.listPlugins());
    } catch (failure) {
      setError(failureMessage(failure));
    }
  }, []);
  useEffect(() => {
    void refresh();
    // Authors edit plugins in other programs, so the folders are read again when the window gets the focus.
    window.addEventListener("focus", refresh);
    return () => window.removeEventListener("focus", refresh);
  }, [refresh]);

  /** Runs a task and sets `busy` until it has ended. With `logPrefix`, an error is also written to the output. */
  async function work(task: () => Promise<void>, logPrefix?: string) {
    setError("");
    setBusy(true);
    try {
      await task();
    } catch (failure) {
      const message = failureMessage(failure);
      setError(message);
      if (logPrefix) store().addOutput("error", `${logPrefix}: ${message}`);
    }
    await refresh();
    setBusy(false);
  }

  return {
    folders,
    busy,
    error,
    install: () => work(installChosenFolder, "Plugin install failed"),
    adopt: (folder: string) => work(() => adoptFolder(folder), "Could not add the plugin"),
    removeFolder: (folder: string) => work(() => removeFolder(folder)),
    remove: (manifest: PluginManifest) => work(() => removePlugin(manifest)),
  };
}

async function installChosenFolder(): Promise<void> {
  checkPluginLimit();
  const project = store().openedProject!.rootPath;
  const folder = await window.halvane.installPlugin(project);
  // If another project was opened meanwhile, the plugin isn't added. Its folder stays in the first project, where the
  // author can add it later.
  if (!folder || openFolder() !== project) return;
  try {
    addToProject(folder);
  } catch (failure) {
    // Removes the folder again, because this installation created it.
    if (folder.manifest) await window.halvane.removePlugin(folder.manifest.id, project);
    throw failure;
  }
}

/** Reads the folder again, because it may have changed since it was listed. */
async function adoptFolder(folder: string): Promise<void> {
  const project = openFolder();
  const folders = await window.halvane.listPlugins();
  const report = folders.find((candidate) => candidate.folder === folder);
  if (report && openFolder() === project) addToProject(report);
}

function checkPluginLimit() {
  if (store().openedProject!.bundle.plugins.length >= MOST_PLUGINS) {
    throw new Error(`A project can have at most ${MOST_PLUGINS} plugins. Remove one first.`);
  }
}

/**
 * Adds a folder's records to the project. If the plugin is installed and only its folder was missing, the records are
 * already there.
 */
function addToProject({ manifest, contributions }: PluginFolderReport): void {
  if (!manifest || !contributions) return;
  const { bundle } = store().openedProject!;
  const { id, name, version } = manifest;
  const installed = bundle.plugins.find((plugin) => plugin.manifest.id === id);
  if (installed) {
    if (installed.manifest.version !== version) {
      throw new Error(`"${name}" is already installed. Remove it first to replace it.`);
    }
    store().addOutput("success", `Restored the folder of ${name}.`);
    return;
  }
  checkPluginLimit();
  const collision = recordCollision(bundle, manifest);
  if (collision) throw new Error(collision);
  addPlugin(manifest, contributions);
  store().addOutput("success", `Installed ${name} ${version}.`);
}

/** Removes a folder whose records were never added to the project. */
async function removeFolder(folder: string): Promise<void> {
  await window.halvane.removePlugin(folder, store().openedProject!.rootPath);
  store().addOutput("info", `Removed ${folder}.`);
}

async function removePlugin(manifest: PluginManifest): Promise<void> {
  const { rootPath: project, bundle } = store().openedProject!;
  const ids = manifest.contributes.commonEventIds;
  const commonEvents = bundle.commonEvents.filter(({ id }) => ids.includes(id));
  const events = commonEvents.length > 0 ? JSON.stringify({ commonEvents }, null, 2) : undefined;
  await window.halvane.removePlugin(manifest.id, project, events);
  if (openFolder() !== project) return;
  removePluginRecords(manifest);
  store().addOutput("info", `Removed ${manifest.name}.`);
}
