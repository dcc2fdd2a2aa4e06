import { blockClickThrough, div, finished, styled, svg } from '../shared/elements.ts';
import type { TemplateOptions } from './options.ts';

function cross(): SVGElement {
  const icon = svg('svg', { viewBox: '0 0 20 20', width: '20', height: '20' });
  icon.append(svg('path', { d: 'M4 4 16 16M16 4 4 16', stroke: '#333', 'stroke-width': '2.5', 'stroke-linecap': 'round' }));
  return icon;
}

const buttonLooks = {
  usual: { background: 'rgba(255, 255, 255, 0.9)', transform: 'scale(1)' },
  pointedAt: { background: 'rgba(0, 0, 0, 0.1)', transform: 'scale(1.1)' },
};

function buildCloseButton(): HTMLElement {
  const button = styled(document.createElement('button'), {
    ...buttonLooks.usual,
    position: 'absolute',
    top: '12px',
    right: '12px',
    zIndex: '10001',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    width: '32px',
    height: '32px',
    padding: '0',
    border: 'none',
    borderRadius: '50%',
    cursor: 'pointer',
    transition: 'background 0.2s, transform 0.2s',
  });
  button.setAttribute('aria-label', 'Close');
  button.append(cross());
  button.addEventListener('pointerenter', () => styled(button, buttonLooks.pointedAt));
  button.addEventListener('pointerleave', () => styled(button, buttonLooks.usual));
  return button;
}

/** Nothing of it is on the page yet. */
export function buildViews({ onOverlayShow, onPortalWindowShow, onCloseButtonShow }: TemplateOptions) {
  const overlayContainer = finished(
    div({ position: 'fixed', inset: '0', width: '100%', height: '100%', margin: '0', background: 'rgba(0, 0, 0, 0.8)', zIndex: '9999' }),
    onOverlayShow,
  );
  blockClickThrough(overlayContainer);
  const portalWindow = finished(
    div({
      position: 'absolute',
      top: '50%',
      left: '50%',
      transform: 'translate(-50%, -50%)',
      width: '90%',
      height: '90%',
      maxWidth: '900px',
      maxHeight: '700px',
      background: 'white',
      borderRadius: '8px',
      overflow: 'hidden',
    }),
    onPortalWindowShow,
  );
  overlayContainer.append(portalWindow);
  return { overlayContainer, portalWindow, closeButton: finished(buildCloseButton(), onCloseButtonShow) };
}
