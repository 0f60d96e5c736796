import type { CharacterArt } from "@halvane/shared/content/character-collections/available-art";
import { missingFrom } from "@halvane/shared/content/character-collections/available-art";
import type { CharacterCollection } from "@halvane/shared/content/character-collections/character-collections";
import {
  appearanceOf,
  characterLike,
  collectionAssetIds,
  recordsToInstall,
} from "@halvane/shared/content/character-collections/wear-collection";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { openClip } from "../animation/choose-clip";
import { useEditorStore } from "../store/editor-store";

/**
 * A character collection and the art for it: `stock` comes with the editor, and `available` also includes the
 * project's art.
 */
export interface Wardrobe {
  collection: CharacterCollection;
  stock: CharacterArt;
  available: CharacterArt;
}

const openedProject = () => useEditorStore.getState().openedProject;

/**
 * Copies the collection's files that the project lacks, because records can only refer to existing files. Returns
 * whether the same project is still open afterwards.
 */
async function copyMissingFiles({ collection, stock }: Wardrobe): Promise<boolean> {
  const project = openedProject();
  if (!project) return false;
  const needed = collectionAssetIds(collection);
  const missing = missingFrom(
    project.bundle.assets,
    stock.assets.filter(({ id }) => needed.has(id)),
  );
  if (missing.length > 0)
    await window.halvane.copyStarterArtFiles(
      missing.map(({ id }) => id),
      project.rootPath,
    );
  return openedProject()?.rootPath === project.rootPath;
}

/** Adds the collection's records and makes another change, as one undo step. */
function editWithCollection(
  label: string,
  { collection, available }: Wardrobe,
  change: (bundle: ProjectBundle) => void = () => {},
): void {
  const { assets, animations } = recordsToInstall(openedProject()!.bundle, collection, available);
  useEditorStore.getState().mutateBundle(label, (bundle) => {
    bundle.assets.push(...assets);
    bundle.animations.push(...animations);
    change(bundle);
  });
}

/**
 * Adds an actor with the collection's appearance. Returns a message for the author, or undefined if nothing was
 * changed.
 */
export async function createCharacter(name: string, wardrobe: Wardrobe): Promise<string | undefined> {
  const { collection } = wardrobe;
  const database = openedProject()?.bundle.database;
  const base = collection.actor ?? database?.actors[0];
  if (!database || !base) throw new Error("Create a base actor under Actors first.");
  const { actor, newSkills, skillIds } = characterLike(base, name, collection, database.skills);
  if (!(await copyMissingFiles(wardrobe))) return undefined;
  editWithCollection("Create illustrated character", wardrobe, (bundle) => {
    bundle.database.skills.push(...newSkills);
    bundle.database.actors.push(actor);
  });
  const skills = [...database.skills, ...newSkills].filter(({ id }) => skillIds.includes(id));
  const abilities = skills.length > 0 ? ` with ${skills.map((skill) => skill.name).join(" and ")}` : "";
  return `${name} added to Actors${abilities}. Add them to the party through an event or project settings.`;
}

/** Gives an actor the collection's appearance, and changes nothing else about the actor. */
export async function applyAppearance(actorId: string, wardrobe: Wardrobe): Promise<string | undefined> {
  if (!(await copyMissingFiles(wardrobe))) return undefined;
  const actors = openedProject()!.bundle.database.actors;
  const position = actors.findIndex(({ id }) => id === actorId);
  if (position < 0) return undefined;
  editWithCollection("Apply character appearance", wardrobe, (bundle) => {
    Object.assign(bundle.database.actors[position]!, appearanceOf(wardrobe.collection));
  });
  return `Applied ${wardrobe.collection.name} to ${actors[position]!.name}.`;
}

/** Opens a clip in the animation studio, after adding its whole collection to the project. */
export async function editAnimation(clip: AnimationClip, wardrobe: Wardrobe): Promise<undefined> {
  if (!(await copyMissingFiles(wardrobe))) return;
  if (!openedProject()!.bundle.animations.some(({ id }) => id === clip.id)) {
    editWithCollection("Install illustrated animation collection", wardrobe);
  }
  openClip(clip.assetId, clip);
}
