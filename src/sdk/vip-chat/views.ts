/*
 * Builds the elements around the chat: a dark layer over the whole area, a box in it for the
 * frame, and a close button. Each is handed to `finished` with the page's template for it. The box
 * is put into the layer here, while the layer and the button are left for the caller to place.
 */
import { blockClickThrough, div, finished, styled, svg } from '../shared/elements.ts';
import type { TemplateOptions } from './options.ts';

function buildCloseButton(): HTMLElement {
  const looks = { position: 'absolute', top: '12px', right: '10px', display: 'block', color: 'black', fontSize: '20px', cursor: 'pointer' };
  const button = styled(document.createElement('a'), looks);
  // The icon measures 1em, so the button's font size of 20px sets its size.
  const icon = svg('svg', {
    viewBox: '64 64 896 896',
    width: '1em',
    height: '1em',
    fill: 'currentColor',
    focusable: 'false',
    'aria-hidden': 'true',
  });
  icon.append(svg('path', { d: 'M232 160 512 440 792 160l72 72L584 512l280 280-72 72L512 584 232 864l-72-72L440 512 160 232z' }));
  button.append(icon);
  return button;
}

/** Nothing of it is on the page yet. */
export function buildViews({ onFrameContainerTemplate, onIframeContainerTemplate, onCloseButtonTemplate }: TemplateOptions) {
  const frameContainer = finished(
    div({
      position: 'absolute',
      top: '0',
      left: '0',
      width: '100%',
      height: '100%',
      margin: '0',
      padding: '0',
      background: 'rgba(0, 0, 0, 0.8)',
    }),
    onFrameContainerTemplate,
  );
  // 15% + 70% leaves 15% on the far side, which centres the box both ways.
  const iframeContainer = finished(
    div({ position: 'absolute', top: '15%', left: '15%', width: '70%', height: '70%', margin: 'auto' }),
    onIframeContainerTemplate,
  );
  blockClickThrough(frameContainer);
  frameContainer.append(iframeContainer);
  return { frameContainer, iframeContainer, closeButton: finished(buildCloseButton(), onCloseButtonTemplate) };
}
