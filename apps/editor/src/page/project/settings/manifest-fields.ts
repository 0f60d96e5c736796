import type { ProjectManifest } from "@halvane/shared/model/manifest";

/** The path of a string, number or boolean in the manifest, such as "settings.display.resolution.width". */
type PathIn<Value> = {
  [Key in keyof Value & string]: NonNullable<Value[Key]> extends readonly unknown[]
    ? never
    : NonNullable<Value[Key]> extends object
      ? `${Key}.${PathIn<NonNullable<Value[Key]>>}`
      : Key;
}[keyof Value & string];

export type ManifestPath = PathIn<ProjectManifest>;
export type ManifestValue = string | number | boolean;

type Group = { [key: string]: Group & ManifestValue };

function groupOf(manifest: ProjectManifest, path: ManifestPath): [Group, string] {
  const keys = path.split(".");
  const last = keys.pop()!;
  return [keys.reduce((group, key) => group[key]!, manifest as unknown as Group), last];
}

/** Returns undefined for an optional value that isn't set. */
export function manifestValue(manifest: ProjectManifest, path: ManifestPath): ManifestValue | undefined {
  const [group, key] = groupOf(manifest, path);
  return group[key];
}

/** Sets a value. Undefined removes an optional one. */
export function setManifestValue(
  manifest: ProjectManifest,
  path: ManifestPath,
  value: ManifestValue | undefined,
): void {
  const [group, key] = groupOf(manifest, path);
  if (value === undefined) delete group[key];
  else (group as Record<string, ManifestValue>)[key] = value;
}
