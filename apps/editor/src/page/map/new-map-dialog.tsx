import { fittingTileset } from "@halvane/shared/content/fitting-tileset";
import { createMap } from "@halvane/shared/maps/create-map";
import { MAX_MAP_SIZE, MIN_MAP_SIZE } from "@halvane/shared/maps/resize-map";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { LONGEST_NAME } from "@halvane/shared/model/record-names";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { useState } from "react";
import { Button } from "../form/button";
import { ChoiceField } from "../form/choice-field";
import { ProposedNameInput } from "../form/controls";
import { FailureNotice } from "../form/failure-notice";
import { Field } from "../form/field";
import { Modal } from "../form/modal";
import { tooLong } from "../form/too-long";
import { showInProjectTree } from "../project-tree/project-panel";
import { useEditorStore } from "../store/editor-store";
import { useWorkbench } from "../workbench/workbench-store";
import { layGround } from "./lay-ground";
import { SizeFields } from "./size-fields";

const TEMPLATES: [GameMap["template"], string][] = [
  ["field", "Field"],
  ["town", "Town"],
  ["house", "House"],
  ["dungeon", "Dungeon"],
  ["cave", "Cave"],
  ["forest", "Forest"],
  ["battle-arena", "Battle Arena"],
  ["cutscene", "Cutscene"],
  ["interior", "Interior Room"],
];

const NO_TILESETS: Tileset[] = [];

export function NewMapDialog({ onClose }: { onClose: () => void }) {
  const tilesets = useEditorStore((state) => state.openedProject?.bundle.tilesets ?? NO_TILESETS);
  const tilesetBefore = useEditorStore(
    ({ openedProject, activeMapId }) =>
      openedProject?.bundle.maps.find(({ id }) => id === activeMapId)?.tilesetId,
  );
  const [name, setName] = useState("New Map");
  const [template, setTemplate] = useState<GameMap["template"]>("field");
  const [size, setSize] = useState({ width: 30, height: 20 });
  const [chosenTilesetId, setChosenTilesetId] = useState<string>();
  const [error, setError] = useState("");

  const tileset =
    tilesets.find(({ id }) => id === chosenTilesetId) ?? fittingTileset(template, tilesets, tilesetBefore);

  function refuse(reason: string): false {
    setError(reason);
    return false;
  }

  function create(): boolean {
    const { width, height } = size;
    if (!name.trim() || width < MIN_MAP_SIZE || height < MIN_MAP_SIZE || !tileset) {
      return refuse("Enter a name, dimensions of at least 4 × 4, and a tileset.");
    }
    const fault = tooLong(name.trim(), LONGEST_NAME);
    if (fault) return refuse(fault);
    if (![width, height].every((side) => Number.isInteger(side) && side <= MAX_MAP_SIZE)) {
      return refuse(`Enter whole numbers of at most ${MAX_MAP_SIZE} for width and height.`);
    }
    const tileSize = { width: tileset.tileWidth, height: tileset.tileHeight };
    const empty = createMap(name.trim(), width, height, tileset.id, createId("map"), tileSize);
    const { openedProject, mutateBundle, setMap } = useEditorStore.getState();
    const sheet = openedProject?.bundle.assets.find(({ id }) => id === tileset.assetId);
    const map = Object.freeze({ ...layGround(empty, tileset, sheet), template });
    mutateBundle("Create map", (bundle) => {
      bundle.maps.push(map);
    });
    setMap(map.id);
    showInProjectTree(map);
    useWorkbench.getState().requestFocus();
    onClose();
    return true;
  }

  return (
    <Modal
      id="new-map"
      title="Create Map"
      work={{ apply: create }}
      onClose={onClose}
      footer={
        <>
          <Button onClick={onClose}>Cancel</Button>
          <Button look="primary" type="submit" form="new-map-form">
            Create Map
          </Button>
        </>
      }
    >
      <form
        id="new-map-form"
        className="form-grid"
        noValidate
        onSubmit={(event) => {
          event.preventDefault();
          create();
        }}
      >
        <Field label="Map name">
          <ProposedNameInput
            maxLength={LONGEST_NAME}
            value={name}
            onChange={({ target }) => setName(target.value)}
          />
        </Field>
        <ChoiceField
          label="Template"
          help="Sets a matching tileset and ground."
          value={template}
          choices={TEMPLATES}
          onChoose={setTemplate}
        />
        <SizeFields size={size} onChange={(side) => setSize({ ...size, ...side })} />
        <ChoiceField
          className="form-wide"
          label="Tileset"
          value={tileset?.id ?? ""}
          choices={tilesets.map((tileset) => [tileset.id, tileset.name])}
          onChoose={setChosenTilesetId}
        />
      </form>
      <FailureNotice>{error}</FailureNotice>
    </Modal>
  );
}
