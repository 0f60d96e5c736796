import { type InstalledPlugin, type PluginManifest, permissionForHook } from "@halvane/shared/model/plugins";
import { describePluginCompatibility, pluginCompatibility } from "@halvane/shared/plugins/plugin-files";
import { Button, GlyphButton } from "../../form/button";
import { Checkbox } from "../../form/controls";
import { ConfigurationField } from "./configuration-field";
import { enablePlugin, movePlugin } from "./plugin-edits";

interface PluginCardProps {
  plugin: InstalledPlugin;
  index: number;
  isLast: boolean;
  hasFolder: boolean;
  busy: boolean;
  onRemove: (manifest: PluginManifest) => void;
}

export function PluginCard({ plugin, index, isLast, hasFolder, busy, onRemove }: PluginCardProps) {
  const { manifest, enabled } = plugin;
  const { name, version, description, configuration } = manifest;
  const compatibility = pluginCompatibility(manifest);
  return (
    <article className={`card plugin-card ${enabled ? "" : "plugin-disabled"}`} aria-label={name}>
      <header className="card-heading">
        <span>{name}</span>
        <small className="badge">{version}</small>
        <span className="spacer" />
        <Checkbox
          label="Enabled"
          checked={enabled}
          onChange={(isChecked) => enablePlugin(manifest, isChecked)}
        />
        <GlyphButton
          glyph="↑"
          data-once="until-pause"
          label={`Move ${name} earlier`}
          disabled={index === 0}
          onClick={() => movePlugin(index, -1)}
        />
        <GlyphButton
          glyph="↓"
          data-once="until-pause"
          label={`Move ${name} later`}
          disabled={isLast}
          onClick={() => movePlugin(index, 1)}
        />
        <Button small look="danger" data-once disabled={busy} onClick={() => onRemove(manifest)}>
          Remove
        </Button>
      </header>
      <p>{description || "No description."}</p>
      <p className="panel-note">
        {permissionSummary(manifest)} Runs at: {hookSummary(manifest)}.
      </p>
      {compatibility.kind !== "compatible" && (
        <p className="notice notice-warning" role="alert">
          {describePluginCompatibility(compatibility)}
        </p>
      )}
      {!hasFolder && (
        <p className="notice notice-warning" role="alert">
          <span>
            This project expects {name}, but its folder is not in <code>plugins/</code>. Games don’t need it.
          </span>
        </p>
      )}
      {configuration.length > 0 && (
        <div className="form-grid">
          {configuration.map((field) => (
            <ConfigurationField key={field.key} plugin={plugin} field={field} />
          ))}
        </div>
      )}
    </article>
  );
}

export function permissionSummary({ permissions }: PluginManifest): string {
  return permissions.length ? `Touches ${permissions.join(", ")}.` : "Touches nothing.";
}

function hookSummary({ hooks }: PluginManifest): string {
  return hooks.map(({ hook }) => `${hook} (${permissionForHook(hook)})`).join(", ") || "nothing";
}
