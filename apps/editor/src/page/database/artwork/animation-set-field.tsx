import type { AnimationClip } from "@halvane/shared/model/animations";
import { counted } from "@halvane/shared/text/counted";
import { humanize } from "@halvane/shared/text/humanize";
import { useMemo } from "react";
import type { Choices } from "../../form/choice-field";
import { ChoiceField } from "../../form/choice-field";
import { useProject } from "../fields/record-form";

/** If the value is a sheet whose clips belong to no collection, returns its name with the number of clips. */
function useOwnSheet(value: string | undefined, clips: readonly AnimationClip[]): string | undefined {
  const name = useProject((bundle) => bundle.assets.find(({ id }) => id === value)?.name);
  const clipCount = useMemo(
    () => clips.filter(({ ownerId, assetId }) => !ownerId && assetId === value).length,
    [clips, value],
  );
  return name && clipCount > 0 ? `${name} · ${counted(clipCount, "clip")}` : undefined;
}

/** Counts the clips of each animation collection, by owner. */
function countClips(clips: readonly AnimationClip[]): ReadonlyMap<string, number> {
  const clipCounts = new Map<string, number>();
  for (const { ownerId } of clips) {
    if (ownerId) clipCounts.set(ownerId, (clipCounts.get(ownerId) ?? 0) + 1);
  }
  return clipCounts;
}

/** The project's animation collections, and the stored value even if its collection is missing. */
function animationSetChoices(
  clipCounts: ReadonlyMap<string, number>,
  value: string | undefined,
  ownSheet: string | undefined,
): Choices {
  return [
    ["", "Use sprite sheet animations"],
    ...(value && !clipCounts.has(value)
      ? [[value, ownSheet ?? `${humanize(value)} — missing collection`] as const]
      : []),
    ...[...clipCounts.keys()]
      .sort()
      .map((owner) => [owner, `${humanize(owner)} · ${clipCounts.get(owner)} clips`] as const),
  ];
}

interface AnimationSetFieldProps {
  label: string;
  help?: string;
  error?: string;
  value: string | undefined;
  onChange: (ownerId: string | undefined) => void;
}

export function AnimationSetField({ value, onChange, ...frame }: AnimationSetFieldProps) {
  const clips = useProject((bundle) => bundle.animations);
  const clipCounts = useMemo(() => countClips(clips), [clips]);
  const ownSheet = useOwnSheet(value, clips);
  const choices = useMemo(
    () => animationSetChoices(clipCounts, value, ownSheet),
    [clipCounts, value, ownSheet],
  );
  return (
    <ChoiceField
      {...frame}
      value={value ?? ""}
      choices={choices}
      onChoose={(owner) => onChange(owner || undefined)}
    />
  );
}
