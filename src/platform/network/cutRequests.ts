const { fetch } = window;
const { send } = XMLHttpRequest.prototype;

/** Makes the page's requests fail as they would without a network, where the browser's own tools cannot be used. */
export const cutRequests = (isCut: boolean) => {
  window.fetch = isCut ? () => Promise.reject(new TypeError('Failed to fetch')) : fetch;
  XMLHttpRequest.prototype.send = isCut
    ? function (this: XMLHttpRequest) {
        setTimeout(() => this.dispatchEvent(new ProgressEvent('error')));
      }
    : send;
};
