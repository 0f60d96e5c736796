import { useId } from "react";
import type { PackPreview } from "./pack-previews";

interface PackBrowserProps {
  previews: PackPreview[];
  chosenId: string | undefined;
  onChoose: (packId: string | undefined) => void;
}

/** One pack or none. */
export function PackBrowser({ previews, chosenId, onChoose }: PackBrowserProps) {
  const name = useId();
  const chosen = previews.find(({ id }) => id === chosenId);
  return (
    <div className="pack-browser">
      <div className="pack-options" role="radiogroup" aria-label="Genre packs">
        <label className="pack-option">
          <input type="radio" name={name} checked={!chosenId} onChange={() => onChoose(undefined)} />
          <span>
            <strong>None</strong>
            <small>
              An empty project with the engine defaults. You can import a pack later from Project ▸ Import
              Genre Pack.
            </small>
          </span>
        </label>
        {previews.map((pack) => (
          <label key={pack.id} className="pack-option">
            <input
              type="radio"
              name={name}
              checked={chosenId === pack.id}
              onChange={() => onChoose(pack.id)}
            />
            <span>
              <span className="pack-swatches" aria-hidden="true">
                {pack.swatches.map((color, index) => (
                  <i key={index} style={{ background: color }} />
                ))}
              </span>
              <strong>{pack.name}</strong>
              <small>
                {pack.blurb}
                <br />
                {pack.characters} characters
              </small>
            </span>
          </label>
        ))}
      </div>
      {chosen && (
        <p className="muted">
          {chosen.blurb} ({chosen.characters} characters)
        </p>
      )}
    </div>
  );
}
