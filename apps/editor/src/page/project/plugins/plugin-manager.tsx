import type { InstalledPlugin } from "@halvane/shared/model/plugins";
import { useRef } from "react";
import type { PluginFolderReport } from "../../../bridge/operations";
import { Button } from "../../form/button";
import { FailureNotice } from "../../form/failure-notice";
import { useEditorStore } from "../../store/editor-store";
import { useScrollMemory } from "../../view-state/scroll-memory";
import { PluginCard } from "./plugin-card";
import { usePluginFolders } from "./use-plugin-folders";
import "./plugin-manager.css";

export function PluginManager() {
  const hasProject = useEditorStore((state) => state.openedProject !== null);
  if (hasProject) return <ProjectPlugins />;
  return (
    <div className="empty-state">
      <h2>Plugin Manager</h2>
      <p>Open a project to manage its plugins.</p>
    </div>
  );
}

function ProjectPlugins() {
  const plugins = useEditorStore((state) => state.openedProject!.bundle.plugins);
  const { folders, busy, error, install, adopt, removeFolder, remove } = usePluginFolders();
  const installedIds = new Set(plugins.map(({ manifest }) => manifest.id));
  const strays = (folders ?? []).filter(({ manifest }) => manifest && !installedIds.has(manifest.id));
  const manager = useRef<HTMLDivElement>(null);
  useScrollMemory(manager, "plugins");
  const broken = (folders ?? []).filter(({ diagnostics }) => diagnostics.length > 0);

  return (
    <div ref={manager} className="plugin-manager stack">
      <header>
        <div>
          <h2>Plugins</h2>
          <p className="muted">
            A plugin is data, not code: a manifest plus common events this editor runs the same way it runs
            your own. Nothing is downloaded, and nothing is compiled. To use changes in a plugin’s folder,
            remove the plugin and install it again. This resets its events: your own changes, such as new
            texts, are kept in the removed folder, under <code>.halvane/removed-plugins/</code>.
          </p>
        </div>
        <Button look="primary" disabled={busy} onClick={install}>
          Install Plugin…
        </Button>
      </header>
      <FailureNotice title="Plugins">{error}</FailureNotice>
      {plugins.length === 0 && (
        <p className="notice notice-info">
          <span>
            No plugins are installed, and a project never needs one. Install Plugin… copies a folder you
            choose into this project’s <code>plugins/</code> directory. How to write one is explained in{" "}
            <code>docs/plugins.md</code>.
          </span>
        </p>
      )}
      {plugins.map((plugin, index) => (
        <PluginCard
          key={cardKey(plugins, index)}
          plugin={plugin}
          index={index}
          isLast={index === plugins.length - 1}
          hasFolder={!folders || folders.some(({ manifest }) => manifest?.id === plugin.manifest.id)}
          busy={busy}
          onRemove={remove}
        />
      ))}
      {strays.length > 0 && (
        <StrayFolders folders={strays} busy={busy} onAdopt={adopt} onRemove={removeFolder} />
      )}
      {broken.length > 0 && <BrokenFolders folders={broken} />}
    </div>
  );
}

/**
 * A key that stays the same while a card moves, so that the card keeps the focus. A project can contain the same
 * plugin twice.
 */
function cardKey(plugins: readonly InstalledPlugin[], index: number): string {
  const { id } = plugins[index]!.manifest;
  const copiesBefore = plugins.slice(0, index).filter(({ manifest }) => manifest.id === id);
  return `${id} ${copiesBefore.length}`;
}

interface StrayFoldersProps {
  folders: PluginFolderReport[];
  busy: boolean;
  onAdopt: (folder: string) => void;
  onRemove: (folder: string) => void;
}

function StrayFolders({ folders, busy, onAdopt, onRemove }: StrayFoldersProps) {
  return (
    <section className="stack">
      <h3>In the folder but not in this project</h3>
      <p className="panel-note">
        These read cleanly but their records are not in the project — a project restored from a backup, or an
        install interrupted between copying the folder and adding its records. Installing again will not help:
        the folder is already there.
      </p>
      {folders.map((report) => (
        <div key={report.folder} className="card plugin-folder">
          <strong>{report.manifest?.name}</strong>
          <code>{report.folder}</code>
          <span className="spacer" />
          <Button small data-once disabled={busy} onClick={() => onAdopt(report.folder)}>
            Add To Project
          </Button>
          <Button small look="danger" data-once disabled={busy} onClick={() => onRemove(report.folder)}>
            Remove
          </Button>
        </div>
      ))}
    </section>
  );
}

function BrokenFolders({ folders }: { folders: PluginFolderReport[] }) {
  return (
    <section className="stack">
      <h3>Will not load</h3>
      <p className="panel-note">
        One broken plugin cannot stop the others, or this panel. Each line names the file and the line the
        problem is on.
      </p>
      {folders.map(({ folder, diagnostics }) => (
        <div key={folder} className="card">
          <strong>{folder}</strong>
          {diagnostics.map(({ file, line, column, message }) => (
            <span key={`${file}:${line}:${column} ${message}`}>
              <code>{`${file}:${line}:${column}`}</code> {message}
            </span>
          ))}
        </div>
      ))}
    </section>
  );
}
