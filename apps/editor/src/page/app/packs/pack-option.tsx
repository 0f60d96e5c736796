import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import type { ReactNode } from "react";
import "./pack-option.css";

interface PackOptionProps {
  /** Joins the options of one list. */
  group: string;
  title: string;
  pack?: GenrePack;
  checked: boolean;
  onChoose: () => void;
  children: ReactNode;
}

const PLAIN_PALETTE = { ink: "#0e1119", panel: "#1b2029", frame: "#3d4454", accent: "#7f8da3" };

/** One choice among genre packs; a pack shows the colours of its interface. */
export function PackOption({ group, title, pack, checked, onChoose, children }: PackOptionProps) {
  return (
    <label className="pack-option">
      <input type="radio" name={group} checked={checked} onChange={onChoose} />
      <span>
        {pack && <PackSwatches palette={pack.themeSpec?.palette ?? PLAIN_PALETTE} />}
        <strong>{title}</strong>
        <small>{children}</small>
      </span>
    </label>
  );
}

function PackSwatches({ palette: { frame, panel, accent, ink } }: { palette: typeof PLAIN_PALETTE }) {
  return (
    <span className="pack-swatches" aria-hidden="true">
      {[frame, panel, accent, ink].map((color, index) => (
        <i key={index} style={{ background: color }} />
      ))}
    </span>
  );
}
