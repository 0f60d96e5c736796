import type { HostDelivery, HostMessage, PageMessage, PagePiece } from "./messages";

/** Handing over more than this in one go would make the page miss frames. */
const PIECE_CHARACTERS = 256 * 1024;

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

/** Hands the text over bit by bit, so that turning it into bytes never holds the page up. */
function streamText(text: string): ReadableStream<string> {
  let start = 0;
  return new ReadableStream({
    async pull(controller) {
      controller.enqueue(text.slice(start, start + PIECE_CHARACTERS));
      start += PIECE_CHARACTERS;
      if (start >= text.length) controller.close();
      else await nextTask();
    },
  });
}

async function compress(text: string): Promise<string> {
  const packed = streamText(text)
    .pipeThrough(new TextEncoderStream())
    .pipeThrough(new CompressionStream("deflate-raw"));
  const blob = await new Response(packed).blob();
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve((reader.result as string).replace(/^[^,]*,/, ""));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

async function sendInPieces(text: string, sendPiece: (piece: PagePiece) => void): Promise<void> {
  const data = await compress(text);
  for (let start = 0; start < data.length; start += PIECE_CHARACTERS) {
    const end = start + PIECE_CHARACTERS;
    sendPiece({ data: data.slice(start, end), last: end >= data.length, compressed: true });
    await nextTask();
  }
}

function readFile(address: string): Promise<string> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open("GET", address);
    request.onload = () => resolve(request.responseText);
    request.onerror = () => reject(new Error("unreadable"));
    request.send();
  });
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
    const text = JSON.stringify(message);
    if (!longMessages && text.length <= PIECE_CHARACTERS) {
      sendPiece({ data: text, last: true, compressed: false });
      return;
    }
    const sent = (longMessages ?? Promise.resolve()).then(() => sendInPieces(text, sendPiece));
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
    const text = await readFile(delivery.file).catch(() => undefined);
    send({ kind: "delivered", delivery: delivery.delivery, read: text !== undefined });
    if (text !== undefined) onMessage(JSON.parse(text));
  };
  Object.defineProperty(globals, receiverName, { value: receive });
  return { send };
}
