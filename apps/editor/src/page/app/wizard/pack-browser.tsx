import type { GenrePackContribution } from "@halvane/shared/content/packs/expand-pack";
import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { useExpandedPacks } from "../packs/expanded-packs";
import { PackOptions } from "../packs/pack-options";

interface PackBrowserProps {
  chosenId: string | undefined;
  onChoose: (packId: string | undefined) => void;
}

/** Lets the author choose a genre pack or none. */
export function PackBrowser({ chosenId, onChoose }: PackBrowserProps) {
  const expanded = useExpandedPacks();
  const chosen = PACKS.find(({ id }) => id === chosenId);
  return (
    <div className="pack-browser stack">
      <PackOptions
        chosenId={chosenId}
        onChoose={onChoose}
        contentsOf={(pack) => contents(pack, expanded[pack.id])}
        withoutPack="An empty project with the engine defaults. You can import a pack later from Project ▸ Import Genre Pack."
      />
      {chosen && (
        <p className="muted">
          {chosen.blurb} ({chosen.characters.length} characters)
        </p>
      )}
    </div>
  );
}

/** The number of characters is known at once; the rest follows when the pack is expanded. */
function contents({ characters }: GenrePack, expanded: GenrePackContribution | undefined): string {
  const people = `${characters.length} characters`;
  if (!expanded) return people;
  const { tilesets, mapStamps, maps, assets } = expanded;
  return `${people} · ${tilesets.length} tilesets · ${mapStamps.length} rooms · ${maps.length} maps · ${assets.length} assets`;
}
