const { fetch } = window;
const { send } = XMLHttpRequest.prototype;

/** Lets the page's requests fail as they do without a network, where the browser's own tools are out of reach. */
export const cutRequests = (isCut: boolean) => {
  window.fetch = isCut ? () => Promise.reject(new TypeError('Failed to fetch')) : fetch;
  XMLHttpRequest.prototype.send = isCut
    ? function (this: XMLHttpRequest) {
        setTimeout(() => this.dispatchEvent(new ProgressEvent('error')));
      }
    : send;
};
