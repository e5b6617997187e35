/** Start of an embedded page's script: `say` sends a message to the app, on phones and in browsers. */
export const SAY_TO_APP = `
const say = (message) => {
  const app = window.ReactNativeWebView || { postMessage: (text) => parent.postMessage(text, '*') };
  app.postMessage(JSON.stringify(message));
};`;
