/** The services of the phone or desktop answer. The app may say so between two scripts, and says it once. */
export const deviceReady = new Promise<unknown>((ready) => {
  if (Reflect.get(document, 'deviceready')) ready(true);
  document.addEventListener('deviceready', ready);
});
