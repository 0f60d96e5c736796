function fetchFile(address: string): Promise<Response> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open("GET", address);
    // The browser would put a large "blob" on the disk first, which may be full.
    request.responseType = "arraybuffer";
    request.onload = () => resolve(new Response(request.response as ArrayBuffer));
    request.onerror = () => reject(new TypeError("Failed to fetch"));
    request.send();
  });
}

/** A page from a file may read files beside it with `fetch`, as in Electron; a browser allows only the older way. */
export function installFileFetch(): void {
  const fetchFromNetwork = window.fetch;
  window.fetch = (input, init) => {
    const address = new URL(input instanceof Request ? input.url : input, document.baseURI);
    return address.protocol === "file:" ? fetchFile(address.href) : fetchFromNetwork(input, init);
  };
}
