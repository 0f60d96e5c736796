import { DEFAULT_MUSIC_VOLUME } from "@halvane/runtime/sound/music-plan";
import type { Asset, AssetCategory } from "@halvane/shared/model/assets";
import type { AudioEntry } from "@halvane/shared/model/audio";
import { useEditorStore } from "../store/editor-store";

export function newSettings(
  id: string,
  { id: assetId, name }: Asset,
  category: AudioEntry["category"],
  volume: number,
): AudioEntry {
  return {
    id,
    name,
    assetId,
    category,
    volume,
    pitch: 1,
    pan: 0,
    loop: isLooped(category),
    loopStart: 0,
    loopEnd: 0,
    fadeInMs: 0,
    fadeOutMs: 0,
    tags: [],
    notes: "Imported audio",
  };
}

/**
 * The settings of every sound. A sound imported with the Asset Manager has no settings until the author changes more
 * than its name, so it is listed with the game's defaults. If it was imported into a category for pictures, that
 * change also moves its asset to a category for sounds.
 */
export function settingsOfAll(assets: readonly Asset[], audio: readonly AudioEntry[]): AudioEntry[] {
  const known = new Set(audio.map(({ assetId }) => assetId));
  const others = assets.filter(({ id, type }) => type === "audio" && !known.has(id));
  return [
    ...audio,
    ...others.map((file) => {
      const id = `audio-${file.id}`;
      if (file.category === "sounds") return newSettings(id, file, "sound", 1);
      const category = file.category === "ambience" ? file.category : "music";
      return newSettings(id, file, category, DEFAULT_MUSIC_VOLUME);
    }),
  ];
}

/** Changes from the same slider are undone as one step. */
export function changeSettings(
  label: string,
  entry: AudioEntry,
  change: Partial<AudioEntry>,
  slider?: string,
): void {
  editBoth(label, entry, change, {}, slider && `${slider}-${entry.id}`);
}

/** Renames a sound's asset and its settings together, because lists of sounds show the asset's name. */
export function renameSound(label: string, renamed: Asset | AudioEntry, name: string): void {
  editBoth(label, renamed, { name }, { name });
}

/**
 * Changes a sound's kind, and the category of its asset. The game loads music and ambience when they are first
 * played, and all other sounds in advance. Rain that was imported as a sound effect starts to loop as ambience.
 */
export function changeKind(entry: AudioEntry, category: AudioEntry["category"]): void {
  const loop = isLooped(category) === isLooped(entry.category) ? entry.loop : isLooped(category);
  editBoth("Change audio category", entry, { category, loop }, { category: fileCategory(category) });
}

/** A victory fanfare ends. */
const isLooped = (category: AudioEntry["category"]) =>
  category === "environment" || (category !== "victory" && fileCategory(category) !== "sounds");

function fileCategory(category: AudioEntry["category"]): AssetCategory {
  if (category === "ambience") return category;
  return ["music", "battle-music", "victory"].includes(category) ? "music" : "sounds";
}

function editBoth(
  label: string,
  edited: Asset | AudioEntry,
  ofSettings: Partial<AudioEntry>,
  ofFile: Partial<Asset>,
  groupKey?: string,
): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  if (!openedProject) return;
  const { assets, audio } = openedProject.bundle;
  const fileId = "assetId" in edited ? edited.assetId : edited.id;
  const file = assets.findIndex(({ id }) => id === fileId);
  const settings = audio.findIndex(({ id, assetId }) => id === edited.id || assetId === edited.id);
  mutateBundle(
    label,
    (bundle) => {
      if (settings >= 0) Object.assign(bundle.audio[settings]!, ofSettings);
      // A new name alone doesn't add settings, because they could change how the game plays the sound.
      else if (file >= 0 && "assetId" in edited && !("name" in ofSettings)) {
        bundle.audio.push({ ...edited, ...ofSettings });
        bundle.assets[file]!.category = fileCategory(edited.category);
      }
      if (file >= 0) Object.assign(bundle.assets[file]!, ofFile);
    },
    groupKey,
  );
}
