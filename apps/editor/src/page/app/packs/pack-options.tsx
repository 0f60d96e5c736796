import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { type ReactNode, useId } from "react";
import "./pack-options.css";

interface PackOptionsProps {
  chosenId: string | undefined;
  onChoose: (packId: string | undefined) => void;
  /** Returns a one-line summary of the pack's contents. */
  contentsOf: (pack: GenrePack) => string;
  /** The description of the option for no pack. Omit it to require a pack. */
  withoutPack?: string;
}

/** A list of all genre packs to choose one from. */
export function PackOptions({ chosenId, onChoose, contentsOf, withoutPack }: PackOptionsProps) {
  const group = useId();
  return (
    <div className="pack-options" role="radiogroup" aria-label="Genre packs">
      {withoutPack && (
        <PackOption group={group} title="None" checked={!chosenId} onChoose={() => onChoose(undefined)}>
          {withoutPack}
        </PackOption>
      )}
      {PACKS.map((pack) => (
        <PackOption
          key={pack.id}
          group={group}
          title={pack.name}
          pack={pack}
          checked={pack.id === chosenId}
          onChoose={() => onChoose(pack.id)}
        >
          {pack.blurb}
          <span className="pack-contents">{contentsOf(pack)}</span>
        </PackOption>
      ))}
    </div>
  );
}

interface PackOptionProps {
  /** The name of the radio group. */
  group: string;
  title: string;
  pack?: GenrePack;
  checked: boolean;
  onChoose: () => void;
  children: ReactNode;
}

/** Shows the colors of the pack's interface, if there is a pack. */
function PackOption({ group, title, pack, checked, onChoose, children }: PackOptionProps) {
  return (
    <label className="pack-option card">
      <input type="radio" name={group} checked={checked} onChange={onChoose} />
      <span>
        {pack && <PackSwatches palette={pack.themeSpec?.palette ?? PLAIN_PALETTE} />}
        <strong>{title}</strong>
        <small className="muted">{children}</small>
      </span>
    </label>
  );
}

const PLAIN_PALETTE = { ink: "#0e1119", panel: "#1b2029", frame: "#3d4454", accent: "#7f8da3" };

function PackSwatches({ palette: { frame, panel, accent, ink } }: { palette: typeof PLAIN_PALETTE }) {
  return (
    <span className="pack-swatches" aria-hidden="true">
      {[frame, panel, accent, ink].map((color, index) => (
        <i key={index} style={{ background: color }} />
      ))}
    </span>
  );
}
