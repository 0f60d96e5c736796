import type { HostDelivery, HostMessage, PageMessage, PagePiece } from "./messages";
import { byteLength, packValue, unpackValue } from "./packed-value";

/** Handing over more than this in one go would make the page miss frames. */
const PIECE_CHARACTERS = 256 * 1024;
const LONGEST_TURN_MS = 8;
const BYTES_TO_LOAD = 4 * 1024 * 1024;

export interface PageLink {
  send(message: PageMessage): void;
}

type SendPiece = (text: string) => void;

function nextTask(): Promise<void> {
  return new Promise((resolve) => {
    const channel = new MessageChannel();
    channel.port1.onmessage = () => {
      channel.port1.close();
      resolve();
    };
    channel.port2.postMessage(null);
  });
}

async function compress(pieces: Uint8Array<ArrayBuffer>[]): Promise<string> {
  const packed = new Blob(pieces).stream().pipeThrough(new CompressionStream("deflate-raw"));
  const blob = await new Response(packed).blob();
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve((reader.result as string).replace(/^[^,]*,/, ""));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

async function sendInPieces(
  packed: Uint8Array<ArrayBuffer>[],
  sendPiece: (piece: PagePiece) => void,
): Promise<void> {
  const data = await compress(packed);
  for (let start = 0; start < data.length; start += PIECE_CHARACTERS) {
    const end = start + PIECE_CHARACTERS;
    sendPiece({ data: data.slice(start, end), last: end >= data.length, packed: true });
    await nextTask();
  }
}

/** The content stays outside the page until it is asked for. */
function openFile(address: string): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open("GET", address);
    request.responseType = "blob";
    request.onload = () => resolve(request.response);
    request.onerror = () => reject(new Error("unreadable"));
    request.send();
  });
}

/** Lets the page draw and react in between. */
async function unpackInTurns(packed: Blob): Promise<unknown> {
  const work = unpackValue();
  let loaded = { start: 0, bytes: new ArrayBuffer(0) };
  let turnStart = performance.now();
  let step = work.next();
  while (!step.done) {
    const { start, end } = step.value;
    if (end > loaded.start + loaded.bytes.byteLength) {
      const bytes = await packed.slice(start, Math.max(end, start + BYTES_TO_LOAD)).arrayBuffer();
      loaded = { start, bytes };
    }
    if (performance.now() - turnStart > LONGEST_TURN_MS) {
      await nextTask();
      turnStart = performance.now();
    }
    step = work.next(loaded.bytes.slice(start - loaded.start, end - loaded.start));
  }
  return step.value;
}

/**
 * Connects the page to the host: `bindingName` is the function that the browser put into the page for the
 * host, `receiverName` the one that the host calls. The page's own scripts never see the first.
 */
export function connectToHost(
  bindingName: string,
  receiverName: string,
  onMessage: (message: HostMessage) => void,
): PageLink {
  const globals = globalThis as unknown as Record<string, unknown>;
  const binding = globals[bindingName] as SendPiece;
  delete globals[bindingName];
  const sendPiece = (piece: PagePiece) => binding(JSON.stringify(piece));

  // Messages arrive in the order in which they were sent, also behind a long one.
  let longMessages: Promise<void> | undefined;
  const send = (message: PageMessage) => {
    const packed = packValue(message);
    if (!longMessages && byteLength(packed) <= PIECE_CHARACTERS) {
      sendPiece({ data: JSON.stringify(message), last: true, packed: false });
      return;
    }
    const sent = (longMessages ?? Promise.resolve()).then(() => sendInPieces(packed, sendPiece));
    longMessages = sent;
    sent.finally(() => {
      if (longMessages === sent) longMessages = undefined;
    });
  };

  const receive = async (delivery: HostDelivery) => {
    if ("text" in delivery) {
      onMessage(JSON.parse(delivery.text));
      return;
    }
    const message = await openFile(delivery.file)
      .then(unpackInTurns)
      .catch(() => undefined);
    send({ kind: "delivered", delivery: delivery.delivery, read: message !== undefined });
    if (message) onMessage(message as HostMessage);
  };
  Object.defineProperty(globals, receiverName, { value: receive });
  return { send };
}
