import {
  availableArt,
  type CharacterArt,
  createStockArt,
} from "@halvane/shared/content/character-collections/available-art";
import {
  type CharacterCollection,
  characterCollections,
} from "@halvane/shared/content/character-collections/character-collections";
import { useMemo } from "react";
import { useEditorStore } from "../store/editor-store";

interface Collections {
  stock: CharacterArt;
  available: CharacterArt;
  collections: readonly CharacterCollection[];
}

/** All characters of the open project and of the art that comes with the editor. */
export function useCollections(): Collections | undefined {
  const assets = useEditorStore((state) => state.openedProject?.bundle.assets);
  const animations = useEditorStore((state) => state.openedProject?.bundle.animations);
  const actors = useEditorStore((state) => state.openedProject?.bundle.database.actors);
  const stock = useMemo(createStockArt, []);
  const available = useMemo(
    () => assets && animations && availableArt({ assets, animations }, stock),
    [assets, animations, stock],
  );
  return useMemo(
    () => available && actors && { stock, available, collections: characterCollections(available, actors) },
    [stock, available, actors],
  );
}
