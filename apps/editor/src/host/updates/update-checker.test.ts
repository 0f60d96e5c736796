/*
 * Runs UpdateChecker against a real HTTP server on the local machine, so its own fetch, size limit
 * and timeout are exercised. A test puts its listener in `answer`, which the server calls for
 * every request, while `requests` records the URLs. The tests compare the whole outcome, and
 * mostly also the recorded URLs, to show what was sent.
 */
import { createServer, type RequestListener, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { afterEach, beforeEach, expect, it } from "vitest";
import { UpdateChecker } from "./update-checker";

/**
 * A fixed clock lets the tests compare `checkedAt` exactly.
 */
const now = () => new Date("2025-03-01T09:30:15.250Z");
const checkedAt = "2025-03-01T09:30:15.250Z";

let answer: RequestListener;
let requests: string[];
let server: Server;
let address: string;
beforeEach(async () => {
  requests = [];
  server = createServer((request, response) => {
    requests.push(request.url ?? "");
    answer(request, response);
  });
  // Port 0 makes the system choose a free port, which is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/feed`;
});
afterEach(() => {
  // Some listeners never end their response, and their open connections would keep the server from
  // closing.
  server.closeAllConnections();
  server.close();
});

/**
 * Equal to UPDATE_MANIFEST_MAX_BYTES but written out, so a change to that constant makes a size
 * case fail.
 */
const LIMIT = 65_536;
const announcement = (fields: object) => JSON.stringify({ latestVersion: "0.2.0", ...fields });
/**
 * JSON allows trailing spaces, so the padding changes the length and not the announcement.
 */
const padded = (length: number) => announcement({}).padEnd(length);
const sending =
  (text: string, status = 200): RequestListener =>
  (_request, response) =>
    response.writeHead(status).end(text);

it.each<[string, RequestListener, object]>([
  [
    "a newer release",
    sending(announcement({ releaseNotes: "New", extra: 1 })),
    { kind: "update-available", currentVersion: "0.1.0", latestVersion: "0.2.0", releaseNotes: "New" },
  ],
  [
    "the running release",
    sending(announcement({ latestVersion: "v0.1" })),
    { kind: "up-to-date", currentVersion: "0.1.0" },
  ],
  ["an error", sending("", 404), { message: "the source answered with status 404" }],
  [
    "a redirect",
    (_request, response) => response.writeHead(302, { location: "/elsewhere" }).end(),
    { message: "no connection was available" },
  ],
  ["a cut connection", (request) => request.socket.destroy(), { message: "no connection was available" }],
  [
    "a response of the maximum size",
    sending(padded(LIMIT)),
    { kind: "update-available", currentVersion: "0.1.0", latestVersion: "0.2.0" },
  ],
  [
    "a response over the maximum size",
    sending(padded(LIMIT + 1)),
    { message: "the answer was too large to be an update announcement" },
  ],
  [
    "an endless response",
    (_request, response) => {
      // The first 65,536 spaces just fit the limit, and whatever follows exceeds it. Each piece
      // waits until the previous one is written.
      const send = () => response.write(" ".repeat(LIMIT), () => setImmediate(send));
      send();
    },
    { message: "the answer was too large to be an update announcement" },
  ],
  ["no JSON", sending("hello"), { message: "the answer was not readable as an update announcement" }],
  ["no release", sending("{}"), { message: "the answer did not describe a release" }],
])("handles %s", async (_name, listener, expected) => {
  answer = listener;
  const outcome = await new UpdateChecker(address, "0.1.0", { now }).check(true);
  // `expected` comes last, so its `kind` replaces "unreachable" in the successful cases, while the
  // failures give only a message.
  expect(outcome).toEqual({ kind: "unreachable", checkedAt, ...expected });
  // A single entry also shows that the redirect to /elsewhere wasn't followed.
  expect(requests).toEqual(["/feed"]);
});

it("times out if a response never ends", async () => {
  // The headers and one character do arrive, so the time limit has to cover reading the body too.
  answer = (_request, response) => response.write("{");
  const outcome = await new UpdateChecker(address, "0.1.0", { now, timeoutMs: 100 }).check(true);
  expect(outcome).toEqual({ kind: "unreachable", message: "the source did not answer in time", checkedAt });
});

it("sends no request without a source or without consent", async () => {
  answer = sending(announcement({}));
  expect(await new UpdateChecker(address, "0.1.0").check(false)).toEqual({ kind: "consent-required" });
  // An address of spaces counts as no source, even with consent.
  expect(await new UpdateChecker("  ", "0.1.0").check(true)).toEqual({ kind: "no-source" });
  expect(requests).toEqual([]);
});
