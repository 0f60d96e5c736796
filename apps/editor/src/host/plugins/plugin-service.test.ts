/*
 * Runs the plugin service against real folders on disk. Each test gets a new temporary folder with
 * a project whose plugins folder holds nothing but installed.json. The helpers write plugin
 * folders either outside the project, as a download, or directly inside it, as if already
 * installed. The tests then compare reports, error messages and folder listings, so leftovers of a
 * failed operation show up too.
 */
import { execFileSync } from "node:child_process";
import { mkdir, mkdtemp, readdir, readFile, rm, symlink, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { PluginService } from "./plugin-service";

const service = new PluginService();
let folder: string;
let rootPath: string;
// The project lies one level inside the temporary folder, which leaves room beside it for
// downloads and lets one test choose a folder that contains the project.
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-plugins-"));
  rootPath = path.join(folder, "project");
  await mkdir(path.join(rootPath, "plugins"), { recursive: true });
  await writeFile(path.join(rootPath, "plugins/installed.json"), "{}");
});
afterEach(() => rm(folder, { recursive: true }));

/**
 * The extra fields are spread last, so they can add to the defaults or replace them.
 */
const manifest = (id: string, fields: object = {}) =>
  JSON.stringify({
    id,
    name: "Night",
    version: "1.0.0",
    engine: { minimumVersion: "0.1.0" },
    permissions: [],
    ...fields,
  });

/**
 * The location is relative to the temporary folder: "download" lies outside the project, while
 * "project/plugins/a.sound" puts a plugin in place without going through install.
 */
async function plugin(at: string, files: Record<string, string | Buffer>): Promise<string> {
  const pluginPath = path.join(folder, at);
  for (const [name, content] of Object.entries(files)) {
    // Creates the parent of each file, so names such as "docs/read.md" work; recursive also
    // accepts a folder that exists already.
    await mkdir(path.dirname(path.join(pluginPath, name)), { recursive: true });
    await writeFile(path.join(pluginPath, name), content);
  }
  return pluginPath;
}

it("installs a valid plugin once, without its symlinks, and removes it", async () => {
  // Some text editors put a byte order mark at the start.
  const saved = `\ufeff${manifest("studio.night")}`;
  const chosen = await plugin("download", { "plugin.json": saved, "docs/read.md": "x" });
  await symlink("/etc/passwd", path.join(chosen, "link"));
  // Opening a named pipe for reading waits for a writer, so a copy that didn't skip it could hang.
  // Windows has no mkfifo.
  if (process.platform !== "win32") execFileSync("mkfifo", [path.join(chosen, "pipe")]);
  const linked = path.join(folder, "linked");
  // The chosen folder may itself be a link; only links inside it are left out.
  await symlink(chosen, linked);

  const report = await service.install(rootPath, linked);
  expect(report).toMatchObject({ folder: "studio.night", manifest: { name: "Night" }, diagnostics: [] });
  const installed = path.join(rootPath, "plugins/studio.night");
  // The order of readdir isn't guaranteed, hence the sort. Neither the link nor the pipe may
  // appear.
  expect((await readdir(installed, { recursive: true })).sort()).toEqual([
    "docs",
    "docs/read.md",
    "plugin.json",
  ]);
  await expect(service.install(rootPath, chosen)).rejects.toThrow(
    '"Night" is already installed. Remove it first to replace it.',
  );
  expect(await service.list(rootPath)).toEqual([report]);

  await service.remove(rootPath, "studio.night");
  // Removing a plugin that is already gone must succeed quietly.
  await service.remove(rootPath, "studio.night");
  expect(await readdir(path.join(rootPath, "plugins"))).toEqual(["installed.json"]);
});

it("keeps every removed folder, so that it can be installed again", async () => {
  const kept = path.join(rootPath, ".halvane/removed-plugins");
  // Both rounds use the same id, so the second removal finds the name taken in the folder of
  // removed plugins and has to add "-2".
  for (const text of ["first", "second"]) {
    await plugin("project/plugins/studio.night", {
      "plugin.json": manifest("studio.night"),
      "notes.txt": text,
    });
    await service.remove(rootPath, "studio.night");
  }
  expect(await readdir(kept)).toEqual(["studio.night", "studio.night-2"]);
  // The source folder's name differs from the id, yet the plugin must land under its id. The text
  // "second" shows that the right copy came back.
  await service.install(rootPath, path.join(kept, "studio.night-2"));
  expect(await readFile(path.join(rootPath, "plugins/studio.night/notes.txt"), "utf8")).toBe("second");
});

it("keeps the author's changes to a removed plugin's events, even if its folder is missing", async () => {
  await plugin("project/plugins/studio.night", { "plugin.json": manifest("studio.night") });
  // The first call moves the folder away, so the second finds none. Its events must still be kept,
  // in a numbered folder of their own.
  for (const events of ["first", "second"]) await service.remove(rootPath, "studio.night", events);
  const kept = (folder: string) =>
    readFile(path.join(rootPath, `.halvane/removed-plugins/${folder}/events-in-project.json`), "utf8");
  expect([await kept("studio.night"), await kept("studio.night-2")]).toEqual(["first", "second"]);
  expect(await readdir(path.join(rootPath, "plugins"))).toEqual(["installed.json"]);
});

it("replaces a broken plugin's folder, and keeps it elsewhere", async () => {
  // A lone brace isn't valid JSON. Such a folder doesn't block an installation the way a valid
  // plugin does, but its files must survive among the removed ones.
  await plugin("project/plugins/studio.night", { "plugin.json": "{", "notes.txt": "unfinished" });
  const chosen = await plugin("download", { "plugin.json": manifest("studio.night") });
  await service.install(rootPath, chosen);
  expect((await service.list(rootPath))[0]).toMatchObject({ manifest: { name: "Night" }, diagnostics: [] });
  const kept = path.join(rootPath, ".halvane/removed-plugins/studio.night");
  expect(await readdir(kept)).toEqual(["notes.txt", "plugin.json"]);
});

it("changes nothing if a folder has no valid plugin", async () => {
  // The id stands on the second line of the text, which is why the expected message says
  // plugin.json:2.
  const chosen = await plugin("download", { "plugin.json": '{\n  "id": "Bad Id"\n}' });
  await expect(service.install(rootPath, chosen)).rejects.toThrow(
    "That folder is not a usable plugin. plugin.json:2 — id: Expected a lower-case id",
  );
  // The temporary folder has only subfolders at this point and no plugin.json of its own.
  await expect(service.install(rootPath, folder)).rejects.toThrow("This folder has no readable plugin.json.");
  expect(await readdir(path.join(rootPath, "plugins"))).toEqual(["installed.json"]);
});

it.each(["latin1", "utf16le"] as const)("asks for UTF-8 instead of installing %s texts", async (encoding) => {
  // In both encodings the "ü" contains the byte 0xFC, which can't occur in UTF-8, so decoding has
  // to notice it.
  const contributions = Buffer.from('{ "commonEvents": [], "note": "Zürich" }', encoding);
  const files = { "plugin.json": manifest("studio.night"), "contributions.json": contributions };
  await expect(service.install(rootPath, await plugin("download", files))).rejects.toThrow(
    "contributions.json has unreadable letters. Save it as UTF-8 in a text editor, then try again.",
  );
  expect(await readdir(path.join(rootPath, "plugins"))).toEqual(["installed.json"]);
});

it("explains what prevents a plugin's installation", async () => {
  // The link's target doesn't exist. A check that follows links would find the place free, but the
  // link still occupies the name.
  await symlink(path.join(folder, "nowhere"), path.join(rootPath, "plugins/studio.night"));
  for (const id of ["studio.night", "installed.json"]) {
    const chosen = await plugin(`download/${id}`, { "plugin.json": manifest(id) });
    await expect(service.install(rootPath, chosen)).rejects.toThrow(
      `"Night" can't be installed: "plugins/${id}" in the project's folder is a file or link`,
    );
  }
  // The folder now holds a valid manifest, so the only obstacle left is that copying it would put
  // the project inside itself.
  await writeFile(path.join(folder, "plugin.json"), manifest("studio.day"));
  await expect(service.install(rootPath, folder)).rejects.toThrow(
    "Choose a folder that doesn't contain this project.",
  );
});

it("only removes plugin folders", async () => {
  // Joined to the plugins folder, ".." gives the project, "a/../../data" a folder beside plugins,
  // and an empty id the plugins folder itself. None of these may be removed.
  for (const id of ["installed.json", "..", "a/../../data", "", ".hidden", "a..b"]) {
    await expect(service.remove(rootPath, id)).rejects.toThrow("That is not a plugin id.");
  }
  expect(await readdir(path.join(rootPath, "plugins"))).toEqual(["installed.json"]);
});

it("reports the faults of broken plugins beside the valid ones", async () => {
  const contributes = { contributes: { switchIds: ["switch-night"] } };
  await plugin("project/plugins/a.sound", { "plugin.json": manifest("a.sound") });
  await plugin("project/plugins/b.other", { "plugin.json": manifest("b.name") });
  await plugin("project/plugins/c.declares", { "plugin.json": manifest("c.declares", contributes) });
  // Blanks after the closing brace are still valid JSON, so only the size, 262,145 characters, can
  // make this manifest unreadable.
  await plugin("project/plugins/d.large", { "plugin.json": manifest("d.large").padEnd(256 * 1024 + 1) });
  await plugin("project/plugins/e with blanks", { "plugin.json": manifest("e") });
  const reports = await service.list(rootPath);
  // The first 40 characters identify each message without repeating its full wording. A valid
  // plugin has no diagnostics and gives undefined, and installed.json isn't reported because it is
  // a file.
  expect(reports.map((report) => [report.folder, report.diagnostics[0]?.message.slice(0, 40)])).toEqual([
    ["a.sound", undefined],
    ["b.other", 'This plugin calls itself "b.name" but li'],
    ["c.declares", "plugin.json declares records this plugin"],
    ["d.large", "This folder has no readable plugin.json."],
    ["e with blanks", "A plugin folder must be named like its i"],
  ]);
  // Without a plugins folder the list is empty rather than an error.
  expect(await service.list(folder)).toEqual([]);
});
