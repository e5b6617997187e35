/** Begins the script of a page that the app shows inside itself: how it speaks to the app, on a phone as in a browser. */
export const SAY_TO_APP = `
const say = (message) => {
  const app = window.ReactNativeWebView || { postMessage: (text) => parent.postMessage(text, '*') };
  app.postMessage(JSON.stringify(message));
};`;
