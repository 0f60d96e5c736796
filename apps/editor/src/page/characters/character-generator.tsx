import {
  actionsOf,
  type CharacterCollection,
} from "@halvane/shared/content/character-collections/character-collections";
import { previewedClip } from "@halvane/shared/content/character-collections/clip-preview";
import { useState } from "react";
import { Button } from "../form/button";
import { useEditorStore } from "../store/editor-store";
import { openTool, useOpenedRecord } from "../store/open-tool";
import { assetTab } from "../store/workspace-tabs";
import { CharacterForm, type Outcome } from "./character-form";
import { useCharacterView } from "./character-view";
import { ClipPreview } from "./clip-preview";
import { CollectionList } from "./collection-list";
import { FacingButtons } from "./facing-buttons";
import { useCollections } from "./use-collections";
import "./character-studio.css";

export function CharacterGenerator() {
  const found = useCollections();
  const chosenKey = useOpenedRecord("character") ?? "tobble";
  const [outcome, setOutcome] = useState<Outcome>();
  if (!found) return <div className="empty-state">Open a project to create characters.</div>;

  const { collections, available } = found;
  const collection = collections.find(({ key }) => key === chosenKey) ?? collections[0];
  const choose = (key: string) => {
    openTool("character", key);
    setOutcome(undefined);
  };
  return (
    <div className="tool">
      <header className="tool-header">
        <div>
          <span className="eyebrow">Original illustrated cast</span>
          <h2>Character Studio</h2>
        </div>
        <span className="spacer" />
        <Button onClick={() => useEditorStore.getState().openTab(assetTab("sprites"))}>
          Import your own sheet
        </Button>
      </header>
      <div className="character-studio tool-columns">
        <CollectionList
          collections={collections}
          assets={available.assets}
          chosenKey={collection?.key}
          onChoose={choose}
        />
        {collection ? (
          <CollectionDetail {...found} collection={collection} outcome={outcome} onOutcome={setOutcome} />
        ) : (
          <p className="empty-state">
            Import a character sheet in Asset Manager, set its frame grid, and create an idle or walk clip.
          </p>
        )}
      </div>
    </div>
  );
}

interface CollectionDetailProps extends NonNullable<ReturnType<typeof useCollections>> {
  collection: CharacterCollection;
  outcome: Outcome | undefined;
  onOutcome: (outcome: Outcome | undefined) => void;
}

function CollectionDetail({ collection, stock, available, outcome, onOutcome }: CollectionDetailProps) {
  const { action: chosenAction, facing } = useCharacterView();
  const actions = actionsOf(collection);
  const action = actions.includes(chosenAction) ? chosenAction : actions[0]!;
  const clip = previewedClip(collection.clips, action, facing);
  return (
    <>
      <section className="character-stage stack">
        <h3>{collection.name}</h3>
        <ClipPreview
          label={`${collection.name} animated preview`}
          clip={clip}
          sheet={available.assets.find(({ id }) => id === clip?.assetId)}
        />
        <FacingButtons facing={facing} onFace={(facing) => useCharacterView.setState({ facing })} />
      </section>
      <CharacterForm
        wardrobe={{ collection, stock, available }}
        action={action}
        onAction={(action) => useCharacterView.setState({ action })}
        facing={facing}
        clip={clip}
        outcome={outcome}
        onOutcome={onOutcome}
      />
    </>
  );
}
