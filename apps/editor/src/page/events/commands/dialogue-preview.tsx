import type { Asset } from "@halvane/shared/model/assets";
import type { CommandOfType } from "@halvane/shared/model/commands";
import { Button } from "../../form/button";
import { Portrait } from "../portrait";

interface DialoguePreviewProps {
  command: CommandOfType<"showText">;
  assets: readonly Asset[];
  onClose: () => void;
}

/** Shows a message roughly as players see it. */
export function DialoguePreview({ command, assets, onClose }: DialoguePreviewProps) {
  const { speaker, text, portraitAssetId } = command;
  const portrait = assets.find(({ id }) => id === portraitAssetId);
  return (
    <section className="dialogue-preview" aria-label="Dialogue preview">
      {portrait && <Portrait asset={portrait} large />}
      <div className="dialogue-preview-text selectable">
        {speaker && <strong>{speaker}</strong>}
        <p>{text}</p>
      </div>
      <Button small onClick={onClose}>
        Close Preview
      </Button>
    </section>
  );
}
