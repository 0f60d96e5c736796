import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { CommandLists } from "../commands/command-records";
import { type CommandContext, type FormField, firstId, mainRecord, text } from "./form-field";

const IMAGE = mainRecord("assetId", "Image", "images");

export const PICTURE_NAME = text("pictureId", "Picture name", {
  required: true,
  help: "Your own label. Move and Erase use it to find this picture again.",
});

/**
 * The name of the picture to move. A new command starts with the place and scale that the page gave a picture last, so
 * a photo that only fades out doesn't also grow to its full size.
 */
export const MOVED_PICTURE_NAME: FormField = {
  ...PICTURE_NAME,
  begin(_values, _lists, { home }) {
    let start = {};
    visitCommands(home?.page.commands ?? [], (command) => {
      if (command.type !== "showPicture" && command.type !== "movePicture") return;
      const { pictureId, x, y, scale } = command;
      start = { pictureId, x, y, scale };
    });
    return start;
  },
};

/** The name of the picture to erase. A new command begins with the last picture that the page shows and doesn't erase. */
export const ERASED_PICTURE_NAME: FormField = {
  ...PICTURE_NAME,
  begin(_values, _lists, { home }) {
    const shown = new Set<string>();
    visitCommands(home?.page.commands ?? [], (command) => {
      if (command.type === "showPicture") shown.add(command.pictureId);
      if (command.type === "erasePicture") shown.delete(command.pictureId);
    });
    const pictureId = [...shown].at(-1);
    return pictureId ? { pictureId } : {};
  },
};

/** The scale at which a picture fits the game's resolution. Smaller pictures keep their size. */
function fittingScale(assetId: unknown, { images }: CommandLists, { settings }: CommandContext): number {
  const { width = 1, height = 1 } = images.find(({ id }) => id === assetId)?.metadata ?? {};
  const { resolution } = settings.display;
  const scale = Math.min(1, resolution.width / width, resolution.height / height);
  // Rounded up, so that no strip of the map is visible beside the picture.
  return Math.ceil(scale * 1000) / 1000;
}

/**
 * The image of a Show Picture command. Its scale is adjusted to each new image until the author changes the scale.
 */
export const SHOWN_IMAGE_FIELD: FormField = {
  ...IMAGE,
  begin(_, lists, context) {
    // Backgrounds come first, because most other images are sprite sheets.
    const backgrounds = lists.images.filter(({ metadata }) => metadata.role === "background");
    const assetId = firstId(backgrounds) || firstId(lists.images);
    return { assetId, scale: fittingScale(assetId, lists, context) };
  },
  View({ values, set, ...props }) {
    const scaleOf = (assetId: unknown) => fittingScale(assetId, props.lists, props.context);
    return IMAGE.View!({
      ...props,
      values,
      set: ({ assetId }) =>
        set({ assetId, ...(values.scale === scaleOf(values.assetId) && { scale: scaleOf(assetId) }) }),
    });
  },
};
