import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { clearMissingPicture } from "./clear-missing-picture";
import { removeReference } from "./remove-reference";
import { separateEvents } from "./separate-events";

/** A button that fixes an issue. */
interface Remedy {
  label: string;
  title: string;
  apply: () => void;
}

/** The fix for an issue that no form can fix; undefined for all others. */
export function remedyOf(bundle: ProjectBundle, issue: ValidationIssue): Remedy | undefined {
  const clear = clearMissingPicture(issue);
  if (clear) {
    return {
      label: "Clear missing picture",
      title: "Removes the picture where no form can change it, and the animation clips cut from it",
      apply: clear,
    };
  }
  const separate = separateEvents(bundle, issue);
  if (separate) {
    return {
      label: "Give new identifier",
      title: "Keeps both events. Commands with the shared identifier still refer to the first one",
      apply: separate,
    };
  }
  const remove = removeReference(bundle, issue);
  return (
    remove && {
      label: "Remove reference",
      title: "Removes references to the missing record that can't be edited in a form",
      apply: remove,
    }
  );
}
