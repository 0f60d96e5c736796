import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ValidationMemory } from "@halvane/shared/validation/memory";
import { type ValidationIssue, validateProject } from "@halvane/shared/validation/validate-project";

/** Either a whole bundle, or only the maps when nothing else changed since the last request. */
export type MapValidationRequest =
  { id: number; bundle: ProjectBundle } | { id: number; maps: ProjectBundle["maps"] };

export interface MapValidationReply {
  id: number;
  issues: ValidationIssue[];
}

let held: ProjectBundle | undefined;
const memory = new ValidationMemory();

self.onmessage = ({ data }: MessageEvent<MapValidationRequest>) => {
  if ("bundle" in data) held = data.bundle;
  else if (held) held = { ...held, maps: data.maps };
  if (!held) return;
  const reply: MapValidationReply = { id: data.id, issues: validateProject(held, memory) };
  self.postMessage(reply);
};
