interface Place {
  readonly width: number;
  readonly height: number;
  readonly left: number | undefined;
  readonly top: number | undefined;
  /** By how much the centre lies lower. */
  readonly shift: number;
}

/** The overlay with its spinner and close mark, and the place of the page's frame above it. */
export const popupStyles = ({ width, height, left, top, shift }: Place): string => `
  #overlay {
    position: fixed; inset: 0; z-index: 1999; background: #000000b3; text-align: center;
  }
  #closeOverlay {
    position: absolute; top: 0; right: 0; margin: 50px; width: 56px; height: 56px; padding: 0; cursor: pointer;
    border: 3px solid #ffcf3f; border-radius: 50%; background: linear-gradient(#ff9c8c, #f2344a 45%, #bd0c3c);
    box-shadow: 0 0 0 3px #2b0a3d, 0 4px 8px #0a0216; color: #fff; font: 900 26px Nunito, system-ui; text-decoration: none;
  }
  #KestruneDiv {
    position: absolute; z-index: 2000;
    ${left === undefined ? `left: 50%; margin-left: ${-width / 2}px;` : `left: ${left}px;`}
    ${top === undefined ? `top: 50%; margin-top: ${shift - height / 2}px;` : `top: ${top}px;`}
  }
  #kestruneiframe { display: block; border-radius: 24px; }
  #spinner {
    position: absolute; width: 5em; height: 5em; margin: ${shift - 50}px 0 0 -50px;
    left: ${left === undefined ? '50%' : `${left + width / 2}px`};
    top: ${top === undefined ? '50%' : `${top + height / 2}px`};
    animation: oneprogress 1s steps(8) infinite;
    background: repeating-conic-gradient(from -9deg, #0000 0 0deg, #fff 0 18deg, #0000 0 45deg);
    mask: conic-gradient(#0003, #000), radial-gradient(#0000 38%, #000 39% 68%, #0000 69%); mask-composite: intersect;
  }
  #spinner.large { font-size: 24px; }
  @keyframes oneprogress { to { transform: rotate(1turn); } }`;
