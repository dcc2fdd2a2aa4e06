import type { Host, Page } from './phone.ts';

/** Pages over the game. They find the app as on an Android phone and as on an iPhone, whichever they take this browser for. */
export function webView(
  host: Host,
  addressOf: (page: string) => string,
): Pick<Page, 'openWebView' | 'closeWebView' | 'setWebViewVisibility'> {
  const frame = document.querySelector('iframe')!;
  return {
    async openWebView(page, initData) {
      const address = addressOf(page);
      const answer = await fetch(address);
      const WebApp = { page, getInitData: () => initData, postMessage: (message: string) => host.__onWebAppMessage(message) };
      Object.assign(window, { WebApp });
      frame.srcdoc = `<base href="${address}">${connect}${await answer.text()}`;
      frame.hidden = false;
    },
    closeWebView() {
      frame.hidden = true;
      frame.removeAttribute('srcdoc');
    },
    setWebViewVisibility: (isVisible) => void (frame.hidden = !isVisible),
  };
}

const connect = `<script>
  const { WebApp } = parent;
  window.webkit = { messageHandlers: {
    getInitData: { postMessage: () => (window.onGetInitDataResponse ?? window.__main__)(WebApp.getInitData()) },
    postMessageListener: WebApp,
  } };
</script>`;
