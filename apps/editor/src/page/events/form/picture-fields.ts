import type { CommandLists } from "../commands/command-records";
import { type CommandContext, type FormField, firstId, mainRecord } from "./form-field";

const IMAGE = mainRecord("assetId", "Image", "images");

/** What is larger than the game's own picture is shown whole. */
function fittingScale(assetId: unknown, { images }: CommandLists, { settings }: CommandContext): number {
  const { width = 1, height = 1 } = images.find(({ id }) => id === assetId)?.metadata ?? {};
  const { resolution } = settings.display;
  const scale = Math.min(1, resolution.width / width, resolution.height / height);
  // Up, so that no line of the map shows at its edge.
  return Math.ceil(scale * 1000) / 1000;
}

/** The picture of a Show Picture, which brings its scale along until the author has chosen another. */
export const SHOWN_IMAGE_FIELD: FormField = {
  ...IMAGE,
  begin(_, lists, context) {
    // Most of the others are sheets of many small pictures.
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
