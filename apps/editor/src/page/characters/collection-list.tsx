import { spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import {
  actionsOf,
  type CharacterCollection,
  facingCount,
} from "@halvane/shared/content/character-collections/character-collections";
import type { Asset } from "@halvane/shared/model/assets";
import { useRef } from "react";
import { cellStyle } from "../images/cell-style";
import { useAssetImage } from "../images/use-asset-image";
import { useListMemory } from "../view-state/list-memory";

interface ThumbnailProps {
  name: string;
  portrait: Asset | undefined;
  sheet: Asset | undefined;
}

function Thumbnail({ name, portrait, sheet }: ThumbnailProps) {
  const { image } = useAssetImage(portrait ?? sheet);
  if (!image) return <span className="collection-thumbnail">{name.charAt(0)}</span>;
  return (
    <span className="collection-thumbnail">
      {portrait ? (
        <img src={image.url} alt="" />
      ) : (
        sheet && <span style={cellStyle(image, spriteSheetGrid(sheet, image.image), 1)} />
      )}
    </span>
  );
}

interface CollectionListProps {
  collections: readonly CharacterCollection[];
  assets: readonly Asset[];
  chosenKey: string | undefined;
  onChoose: (key: string) => void;
}

export function CollectionList({ collections, assets, chosenKey, onChoose }: CollectionListProps) {
  const list = useRef<HTMLElement>(null);
  useListMemory(list, "character collections", chosenKey);
  return (
    <nav ref={list} className="collection-list side-panel" aria-label="Character collections">
      {collections.map((collection) => (
        <button
          key={collection.key}
          type="button"
          className="list-item"
          aria-current={collection.key === chosenKey}
          onClick={() => onChoose(collection.key)}
        >
          <Thumbnail
            name={collection.name}
            portrait={assets.find(({ id }) => id === collection.portraitId)}
            sheet={collection.asset}
          />
          <span className="name-lines">
            <strong className="ellipsis">{collection.name}</strong>
            <small className="ellipsis muted">
              {actionsOf(collection).length} actions · {facingCount(collection)} facings
            </small>
          </span>
        </button>
      ))}
    </nav>
  );
}
