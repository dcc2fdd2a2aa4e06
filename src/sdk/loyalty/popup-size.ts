import { KestrunePopup, Utility } from './popup.ts';

/** As large as the page's shape allows on nine tenths of this room. */
export function fitPopup(width: number, height: number): void {
  if (KestrunePopup.setWidth(0.9 * width) > 0.9 * height) KestrunePopup.setWidth(0.9 * height * KestrunePopup.iframeAspectRatio);
}

/** In a small window the popup gets smaller, too. Its place is settled by the first one, and so is its size. */
export function fitPopupInWindow(): void {
  const usual = KestrunePopup.iframeW;
  if (KestrunePopup.isInitialized) return;
  const isTurned = Utility.isMobileDevice() && innerHeight > innerWidth;
  if (isTurned) fitPopup(innerHeight, innerWidth);
  else fitPopup(innerWidth, innerHeight);
  if (KestrunePopup.iframeW > usual) KestrunePopup.setWidth(usual);
}
