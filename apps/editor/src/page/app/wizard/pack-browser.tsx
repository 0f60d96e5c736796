import type { GenrePackContribution } from "@halvane/shared/content/packs/expand-pack";
import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { useId } from "react";
import { useExpandedPacks } from "../packs/expanded-packs";
import { PackOption } from "../packs/pack-option";

interface PackBrowserProps {
  chosenId: string | undefined;
  onChoose: (packId: string | undefined) => void;
}

/** One pack or none. */
export function PackBrowser({ chosenId, onChoose }: PackBrowserProps) {
  const group = useId();
  const expanded = useExpandedPacks();
  const chosen = PACKS.find(({ id }) => id === chosenId);
  return (
    <div className="pack-browser">
      <div className="pack-options" role="radiogroup" aria-label="Genre packs">
        <PackOption group={group} title="None" checked={!chosenId} onChoose={() => onChoose(undefined)}>
          An empty project with the engine defaults. You can import a pack later from Project ▸ Import Genre
          Pack.
        </PackOption>
        {PACKS.map((pack) => (
          <PackOption
            key={pack.id}
            group={group}
            title={pack.name}
            pack={pack}
            checked={chosenId === pack.id}
            onChoose={() => onChoose(pack.id)}
          >
            {pack.blurb}
            <br />
            {contents(pack, expanded[pack.id])}
          </PackOption>
        ))}
      </div>
      {chosen && (
        <p className="muted">
          {chosen.blurb} ({chosen.characters.length} characters)
        </p>
      )}
    </div>
  );
}

/** The people are known at once, the rest a moment later. */
function contents({ characters }: GenrePack, expanded: GenrePackContribution | undefined): string {
  const people = `${characters.length} characters`;
  if (!expanded) return people;
  const { tilesets, mapStamps, maps, assets } = expanded;
  return `${people} · ${tilesets.length} tilesets · ${mapStamps.length} rooms · ${maps.length} maps · ${assets.length} assets`;
}
