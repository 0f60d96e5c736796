import type { Page } from "playwright-core";

interface WizardChoices {
  /** If undefined, the wizard's default template is used. */
  template?: "blank";
  /** The name of the genre pack to start with. */
  pack?: string;
  resolution?: string;
}

/** Creates a project with the wizard, as an author would, in the folder named by `HALVANE_E2E_PROJECT_PARENT`. */
export async function createProject(
  page: Page,
  { template, pack, resolution }: WizardChoices = {},
): Promise<void> {
  await page.getByText("Create New Project").click();
  await page.getByRole("button", { name: "Browse" }).click();
  if (template) await page.getByLabel("Project template").selectOption(template);
  if (pack) await page.getByRole("radio", { name: pack }).check();
  await page.getByRole("button", { name: "Continue" }).click();
  if (resolution) await page.getByLabel("Resolution preset").selectOption({ label: resolution });
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByRole("button", { name: "Create Project" }).click();
}
