import type { Page } from "playwright-core";

interface WizardChoices {
  /** The wizard suggests its usual one. */
  template?: "blank";
  /** The name of the genre pack that it begins with. */
  pack?: string;
  resolution?: string;
}

/** Goes through the wizard as an author does; `HALVANE_E2E_PROJECT_PARENT` answers where the project goes. */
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
