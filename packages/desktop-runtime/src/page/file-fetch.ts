function fetchFile(address: string): Promise<Response> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open("GET", address);
    // For a large "blob", the browser would first write a copy to the disk, which may be full.
    request.responseType = "arraybuffer";
    request.onload = () => resolve(new Response(request.response as ArrayBuffer));
    request.onerror = () => reject(new TypeError("Failed to fetch"));
    request.send();
  });
}

/**
 * Lets a page opened from a file read other files with `fetch`, as in Electron. Browsers only allow that with
 * XMLHttpRequest.
 */
export function installFileFetch(): void {
  const fetchFromNetwork = window.fetch;
  window.fetch = (input, init) => {
    const address = new URL(input instanceof Request ? input.url : input, document.baseURI);
    return address.protocol === "file:" ? fetchFile(address.href) : fetchFromNetwork(input, init);
  };
}
