/*
 * Observes the editor's network access from outside, with local servers that count what reaches
 * them. The first test builds an editor for a local feed and checks for updates once without
 * consent and then once per prepared answer, so the expectations have to follow the order of
 * `answers`. The second test opens web sockets from the page of an ordinary editor and ends it
 * with a signal.
 */
import { once } from "node:events";
import { cp, mkdtemp } from "node:fs/promises";
import { createServer, type RequestListener } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { build } from "vite";
import { afterEach, expect, test } from "vitest";
import { type Editor, launchEditor } from "./driver";

const EDITOR_FOLDER = join(import.meta.dirname, "..");

let editor: Editor | undefined;
afterEach(() => editor?.kill());

test("checks for updates only with consent, and handles any response", async () => {
  const answers: RequestListener[] = [
    (_request, response) => response.writeHead(302, { location: "/other" }).end(),
    (_request, response) => response.end(" ".repeat(70_000)),
    (_request, response) => response.end(JSON.stringify({ latestVersion: "9.0.0" })),
    // This response comes last, because the editor waits for it until its timeout.
    (_request, response) => response.write("{"),
  ];
  // Counts the requests and also picks the answer, so it's increased after use: the first request
  // gets `answers[0]`.
  let requests = 0;
  const server = createServer((request, response) => {
    answers[requests]?.(request, response);
    requests += 1;
  });
  // Port 0 lets the system choose a free port. It's known once the server listens, and the build
  // below needs it.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const feedUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  try {
    editor = await launchEditor({ application: await buildEditorWithFeed(feedUrl) });
    const info = await editor.page.evaluate(() => window.halvane.getAppInfo());
    expect(info).toMatchObject({ name: "Halvane", platform: process.platform });
    const check = () => editor!.page.evaluate(() => window.halvane.checkForUpdates());
    expect(await check()).toEqual({ kind: "consent-required" });
    expect(requests).toBe(0);
    const state = await editor.page.evaluate(() => window.halvane.setUpdateConsent("granted"));
    expect(state).toMatchObject({ hasSource: true, feedUrl, consent: "granted" });
    // The redirect isn't followed. A request to `/other` would take the next answer and shift the
    // results below.
    expect(await check()).toMatchObject({ message: "no connection was available" });
    expect(await check()).toMatchObject({
      message: "the answer was too large to be an update announcement",
    });
    expect(await check()).toMatchObject({ kind: "update-available", latestVersion: "9.0.0" });
    expect(await check()).toMatchObject({ message: "the source did not answer in time" });
    const stored = await editor.page.evaluate(() => window.halvane.getUpdateCheckState());
    // The failed check after the announcement hasn't erased the stored version.
    expect(stored.lastAnnouncedVersion).toBe("9.0.0");
    expect(requests).toBe(answers.length);
  } finally {
    // The last response isn't ended, so its connection could otherwise keep the server from
    // closing.
    server.closeAllConnections();
    server.close();
  }
});

test("an editor without a project can't reach another computer by name or address, and quits on the first signal", async () => {
  editor = await launchEditor();
  const server = createServer();
  let visitors = 0;
  server.on("upgrade", (_request, socket) => {
    visitors += 1;
    socket.destroy();
  });
  await new Promise<void>((resolve) => server.listen(0, "0.0.0.0", resolve));
  const { port } = server.address() as AddressInfo;
  // Resolves on an error, which follows a blocked connection as well as one that the server
  // destroys. Only `visitors` tells them apart.
  const knock = (host: string) =>
    editor!.page.evaluate(
      (address) =>
        new Promise<void>((resolve) => {
          // Uses a web socket, because the page's security policy allows it.
          new WebSocket(address).onerror = () => resolve();
        }),
      `ws://${host}:${port}/`,
    );
  // These hosts stand for other computers, but resolve to this one without a name server.
  await knock("another.localhost");
  await knock("127.0.0.2");
  expect(visitors).toBe(0);
  // Shows that the server can be reached, so the 0 above comes from the editor.
  await knock("localhost");
  await knock("127.0.0.1");
  expect(visitors).toBe(2);
  server.close();

  editor.process.kill("SIGTERM");
  // Code 0 without a signal means that the editor quit by itself.
  expect(await once(editor.process, "exit")).toEqual([0, null]);
});

/** The feed's address is fixed when the editor is built, so this test builds its own host script. */
async function buildEditorWithFeed(feedUrl: string): Promise<string> {
  const application = await mkdtemp(join(tmpdir(), "halvane-update-"));
  // `dist` has to be built beforehand. The build below writes to this copy and leaves the original
  // alone.
  await cp(join(EDITOR_FOLDER, "dist"), join(application, "dist"), { recursive: true });
  await cp(join(EDITOR_FOLDER, "package.json"), join(application, "package.json"));
  process.env.VITE_UPDATE_FEED_URL = feedUrl;
  try {
    await build({
      configFile: join(EDITOR_FOLDER, "vite.host.config.ts"),
      build: { outDir: join(application, "dist/host") },
    });
  } finally {
    // Runs even if the build fails, so that later builds in this process don't get the address.
    delete process.env.VITE_UPDATE_FEED_URL;
  }
  return application;
}
