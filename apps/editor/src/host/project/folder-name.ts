import { ENGINE_NAME } from "@halvane/shared/model/engine";

/** The folder of a new project, made from its name. */
export function safeFolderName(projectName: string): string {
  const name = projectName
    .normalize("NFKD")
    .replace(/[^A-Za-z0-9_\s-]/g, "")
    .trim()
    .replace(/\s+/g, "-")
    .replace(/-+/g, "-");
  return name === "" ? `${ENGINE_NAME.replace(/\s+/g, "-")}-Project` : name;
}
