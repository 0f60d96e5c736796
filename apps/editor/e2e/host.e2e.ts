/*
 * Tests what the editor's host does to files and the network by calling `window.halvane` in the
 * page of a real editor and then checking the answers and the disk. Each test works in a fresh
 * temporary `folder` and keeps its editor in the shared `editor` variable, so the clean-up can
 * kill it even after a failed expectation. The tests for saving, assets and plugins first create a
 * blank project. The update test instead runs a copy of the editor that it builds itself, against
 * a local server.
 */
import { cp, mkdir, mkdtemp, readdir, rm, writeFile } from "node:fs/promises";
import { createServer, type RequestListener } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createSmallProjectFiles } from "@halvane/shared/fixtures/small-project-files";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { build } from "vite";
import { afterEach, beforeEach, expect, test } from "vitest";
import { type Editor, launchEditor } from "./driver";

const EDITOR_FOLDER = join(import.meta.dirname, "..");

let folder: string;
let editor: Editor | undefined;
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), "halvane-host-"));
});
// Kills the editor before deleting the folder, because the project it has open lies in there.
// Clearing the variable keeps a later test that fails before its launch from killing the same
// editor again.
afterEach(async () => {
  await editor?.kill();
  editor = undefined;
  await rm(folder, { recursive: true, force: true });
});

/** Creates an empty project through the page's bridge and answers its folder. */
function createProject({ page }: Editor): Promise<string> {
  const options = { ...DEFAULT_PROJECT_OPTIONS, template: "blank" as const, projectName: "Journey" };
  // The callback runs in the page and can't see this function's variables, so both values are
  // handed over as an argument.
  return page.evaluate(
    async ([parent, chosen]) => (await window.halvane.createProject(parent, chosen)).rootPath,
    [folder, options] as const,
  );
}

test("work survives: six saves leave five backups, and what a kill interrupted can be restored", async () => {
  editor = await launchEditor();
  const rootPath = await createProject(editor);
  await editor.page.evaluate(async (root) => {
    const { bundle } = await window.halvane.openProjectPath(root);
    // The last pass saves "save 7", which the second editor has to find as the saved version.
    for (let count = 1; count <= 7; count += 1) {
      bundle.manifest.gameVersion = `save ${count}`;
      await window.halvane.saveProject(bundle, root);
    }
    // This version goes only to the recovery data and not through `saveProject`, so the project
    // itself stays at "save 7".
    bundle.manifest.gameVersion = "unsaved";
    await window.halvane.writeRecovery(bundle, root);
  }, rootPath);
  expect(await readdir(join(rootPath, ".halvane/backups"))).toHaveLength(5);
  await editor.kill();

  // Reusing the user data lets the new editor find the project in its recent list.
  editor = await launchEditor({ userData: editor.userData });
  const found = await editor.page.evaluate(async () => {
    const [recent] = await window.halvane.getRecentProjects();
    const { bundle, recoveryAvailable } = await window.halvane.openProjectPath(recent!.path);
    // `bundle` was read before this call, so the result shows both states side by side: "save 7"
    // as saved and "unsaved" as restored.
    const restored = await window.halvane.restoreRecovery();
    return [recoveryAvailable, bundle.manifest.gameVersion, restored.manifest.gameVersion];
  });
  expect(found).toEqual([true, "save 7", "unsaved"]);
});

test("an asset imported twice is stored once", async () => {
  editor = await launchEditor();
  const rootPath = await createProject(editor);
  const source = join(folder, "my hero.png");
  await writeFile(source, createSmallProjectFiles()["assets/sprites/hero.png"]!);
  const importSprites = async () => {
    // The answer to the file dialog comes first, because `evaluate` returns only once the import
    // has finished.
    await editor!.answerDialog([source]);
    return editor!.page.evaluate(() => window.halvane.importAssets("sprites"));
  };
  const relativePath = "assets/sprites/my-hero.png";
  expect(await importSprites()).toMatchObject([{ name: "my-hero", relativePath }]);
  expect(await importSprites()).toMatchObject([{ relativePath, duplicateOf: relativePath }]);
  expect(await readdir(join(rootPath, "assets/sprites"))).toEqual(["my-hero.png"]);
  // `decode` rejects if the stored file is not a readable image, so a width of 48 shows that the
  // picture survived the import.
  const width = await editor.page.evaluate(async (path) => {
    const image = new Image();
    image.src = await window.halvane.readAssetDataUrl(path);
    await image.decode();
    return image.naturalWidth;
  }, relativePath);
  expect(width).toBe(48);
});

test("a plugin folder is installed, refused a second time, and removed", async () => {
  const plugin = join(folder, "downloaded");
  await mkdir(plugin);
  const engine = { minimumVersion: "0.1.0" };
  const manifest = { id: "studio.night", name: "Night", version: "1.0.0", engine, permissions: [] };
  await writeFile(join(plugin, "plugin.json"), JSON.stringify(manifest));
  editor = await launchEditor({ env: { HALVANE_E2E_PLUGIN_DIR: plugin } });
  const rootPath = await createProject(editor);
  const steps = await editor.page.evaluate(async () => {
    const installed = await window.halvane.installPlugin();
    // Turns the expected rejection into text, which would otherwise end the whole `evaluate`. If
    // the second installation succeeded, `refusal` would not be a matching string and the
    // comparison below would fail.
    const refusal = await window.halvane.installPlugin().catch((error) => String(error));
    const listed = (await window.halvane.listPlugins()).length;
    await window.halvane.removePlugin("studio.night");
    return { folder: installed?.folder, refusal, listed };
  });
  expect(steps).toEqual({
    folder: "studio.night",
    refusal: expect.stringContaining('"Night" is already installed. Remove it first to replace it.'),
    listed: 1,
  });
  // The plugin's own folder must be gone, and only the list of installed plugins stays.
  expect(await readdir(join(rootPath, "plugins"))).toEqual(["installed.json"]);
});

test("an update check asks only with consent, and copes with any answer", async () => {
  // The request count picks the answer, so the order here must match the order of the checks
  // below. The redirect must not be followed: a request for `/other` would use up the next answer.
  const answers: RequestListener[] = [
    (_request, response) => response.writeHead(302, { location: "/other" }).end(),
    (_request, response) => response.end(" ".repeat(70_000)),
    (_request, response) => response.end(JSON.stringify({ latestVersion: "9.0.0" })),
    // Last, because the editor waits for it until its own time-out.
    (_request, response) => response.write("{"),
  ];
  let requests = 0;
  const server = createServer((request, response) => {
    // A request beyond the fourth gets no answer but is still counted, so the final comparison
    // would notice it.
    answers[requests]?.(request, response);
    requests += 1;
  });
  // Port 0 lets the system choose a free port. The address is therefore known only after this, and
  // the editor has to be built later.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const feedUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  try {
    editor = await launchEditor({ application: await buildEditorWithFeed(feedUrl) });
    const check = () => editor!.page.evaluate(() => window.halvane.checkForUpdates());
    expect(await check()).toEqual({ kind: "consent-required" });
    expect(requests).toBe(0);
    const state = await editor.page.evaluate(() => window.halvane.setUpdateConsent("granted"));
    expect(state).toMatchObject({ hasSource: true, feedUrl, consent: "granted" });
    expect(await check()).toMatchObject({ message: "no connection was available" });
    expect(await check()).toMatchObject({
      message: "the answer was too large to be an update announcement",
    });
    expect(await check()).toMatchObject({ kind: "update-available", latestVersion: "9.0.0" });
    expect(await check()).toMatchObject({ message: "the source did not answer in time" });
    const stored = await editor.page.evaluate(() => window.halvane.getUpdateCheckState());
    // The time-out that followed the announcement must not erase the announced version.
    expect(stored.lastAnnouncedVersion).toBe("9.0.0");
    expect(requests).toBe(answers.length);
  } finally {
    // The last answer is never ended, so its connection could otherwise keep the server from
    // closing.
    server.closeAllConnections();
    server.close();
  }
});

/** The feed's address is fixed when the editor is built, so this journey has a host script of its own. */
async function buildEditorWithFeed(feedUrl: string): Promise<string> {
  // Copies the finished build and replaces only the host script in the copy, so other tests keep
  // using an editor without this feed. `dist` must already exist.
  const application = join(folder, "editor");
  await cp(join(EDITOR_FOLDER, "dist"), join(application, "dist"), { recursive: true });
  await cp(join(EDITOR_FOLDER, "package.json"), join(application, "package.json"));
  process.env.VITE_UPDATE_FEED_URL = feedUrl;
  try {
    await build({
      configFile: join(EDITOR_FOLDER, "vite.host.config.ts"),
      build: { outDir: join(application, "dist/host") },
    });
  } finally {
    // The variable belongs to the whole test process, so it is removed even when the build fails.
    delete process.env.VITE_UPDATE_FEED_URL;
  }
  return application;
}
