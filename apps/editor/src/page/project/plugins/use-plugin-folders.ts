import type { PluginManifest } from "@halvane/shared/model/plugins";
import { useCallback, useEffect, useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import type { PluginFolderReport } from "../../../bridge/operations";
import { useEditorStore } from "../../store/editor-store";
import { addPlugin, recordCollision, takeOutPlugin } from "./plugin-edits";

const MOST_PLUGINS = 60;

const store = useEditorStore.getState;
const openFolder = () => store().openedProject?.rootPath;

interface PluginFolders {
  /** Nothing until they have been read. */
  folders: PluginFolderReport[] | undefined;
  busy: boolean;
  error: string;
  install: () => void;
  adopt: (folder: PluginFolderReport) => void;
  remove: (manifest: PluginManifest) => void;
}

/** The plugin folders of the open project, and the work that changes folders and records together. */
export function usePluginFolders(): PluginFolders {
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
  useEffect(() => void refresh(), [refresh]);

  /** One piece of work at a time; `logPrefix` puts its failure into the output as well. */
  async function work(task: () => Promise<boolean>, logPrefix?: string) {
    setError("");
    setBusy(true);
    try {
      if (await task()) await refresh();
    } catch (failure) {
      const message = failureMessage(failure);
      setError(message);
      if (logPrefix) store().addOutput("error", `${logPrefix}: ${message}`);
    }
    setBusy(false);
  }

  return {
    folders,
    busy,
    error,
    install: () => work(installChosenFolder, "Plugin install failed"),
    adopt: (folder) => work(async () => joinProject(folder), "Could not add the plugin"),
    remove: (manifest) => work(() => removePlugin(manifest)),
  };
}

async function installChosenFolder(): Promise<boolean> {
  refuseMoreThanFit();
  const project = openFolder();
  const folder = await window.halvane.installPlugin();
  // Meanwhile another project may have been opened; the folder waits in the first one.
  if (!folder || openFolder() !== project) return false;
  try {
    return joinProject(folder);
  } catch (failure) {
    // The folder came with this install: left behind, it could neither be used nor removed from here.
    if (folder.manifest) await window.halvane.removePlugin(folder.manifest.id);
    throw failure;
  }
}

function refuseMoreThanFit() {
  if (store().openedProject!.bundle.plugins.length >= MOST_PLUGINS) {
    throw new Error(`A project holds at most ${MOST_PLUGINS} plugins. Remove one first.`);
  }
}

/** Adds a folder's records to the project. A plugin that only lost its folder has them already. */
function joinProject({ manifest, contributions }: PluginFolderReport): boolean {
  if (!manifest || !contributions) return false;
  const { bundle } = store().openedProject!;
  const { name, version } = manifest;
  if (bundle.plugins.some((plugin) => plugin.manifest.id === manifest.id)) {
    store().addOutput("success", `The folder of ${name} is back.`);
    return true;
  }
  refuseMoreThanFit();
  const collision = recordCollision(bundle, manifest);
  if (collision) throw new Error(collision);
  addPlugin(manifest, contributions);
  store().addOutput("success", `Installed ${name} ${version}.`);
  return true;
}

async function removePlugin(manifest: PluginManifest): Promise<boolean> {
  const project = openFolder();
  await window.halvane.removePlugin(manifest.id);
  if (openFolder() !== project) return false;
  takeOutPlugin(manifest);
  store().addOutput("info", `Removed ${manifest.name}.`);
  return true;
}
