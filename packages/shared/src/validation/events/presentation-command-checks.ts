import type { CommandOfType } from "../../model/commands";
import { error, warning } from "../issue";
import type { CommandPlace, MaybeIssue } from "./command-place";
import { readAllEvents } from "./read-commands";

export function checkSound({ assetId }: CommandOfType<"playSound">, at: CommandPlace): MaybeIssue {
  if (at.project.records.assets.has(assetId)) return undefined;
  return warning(
    `event-audio:${at.scope}:${assetId}`,
    at.location,
    `Sound asset "${assetId}" is missing.`,
    "Import the sound or select another asset.",
  );
}

export function checkMusic(assetId: string, at: CommandPlace): MaybeIssue {
  const asset = at.project.records.assets.get(assetId);
  if (!asset) {
    return error(
      `event-music-asset:${at.scope}:${assetId}`,
      at.location,
      `Audio asset "${assetId}" does not exist.`,
      "Import the audio file or choose another asset.",
    );
  }
  if (asset.type === "audio") return undefined;
  return error(
    `event-music-type:${at.scope}:${assetId}`,
    at.location,
    `"${assetId}" is not an audio asset.`,
    "Choose a sound or music asset.",
  );
}

export function checkPictureAsset(
  { pictureId, assetId }: CommandOfType<"showPicture">,
  at: CommandPlace,
): MaybeIssue {
  if (at.project.records.assets.has(assetId)) return undefined;
  return error(
    `event-picture-asset:${at.scope}:${pictureId}`,
    at.location,
    `Picture "${pictureId}" uses asset "${assetId}", which does not exist.`,
    "Import the image or choose another asset.",
  );
}

export function pictureNotShown(pictureId: string, at: CommandPlace): MaybeIssue {
  if (readAllEvents(at.project).shownPictureIds.has(pictureId)) return undefined;
  return warning(
    `event-picture-missing:${at.scope}:${pictureId}`,
    at.location,
    `No event shows picture "${pictureId}".`,
    "Show the picture first, or correct the name.",
  );
}

export function checkParallax({ assetId }: CommandOfType<"changeParallax">, at: CommandPlace): MaybeIssue {
  if (!assetId || at.project.records.assets.has(assetId)) return undefined;
  return error(
    `event-parallax-asset:${at.scope}:${assetId}`,
    at.location,
    `Parallax asset "${assetId}" does not exist.`,
    "Import the image, or clear the parallax instead.",
  );
}
