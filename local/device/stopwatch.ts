import { host } from '../../src/native/api.ts';

/**
 * Marks on the browser's timeline what the player sees first: any picture, and one with something on it that moves. The
 * detail of a mark is the number of frames since the script arrived.
 */
export function timeStart(): void {
  const gl = host.__isSupportWebGL2 ? new host.WebGL2RenderingContext() : new host.WebGLRenderingContext({ width: 0, height: 0 });
  const { drawArrays } = gl;
  const { __onFrame: frame } = host;
  let frames = 0;
  let drawn = 0;
  const mark = (name: string) => performance.getEntriesByName(name).length > 0 || performance.mark(name, { detail: frames });
  const counting = () => {
    if (host.__drawPreloader) frames++;
    drawn = 0;
    frame();
    if (drawn > 0) mark('first picture');
    if (drawn < 2) return;
    mark('moving picture');
    gl.drawArrays = drawArrays;
    host.__onFrame = frame;
  };
  gl.drawArrays = (...what) => void (drawn++, drawArrays.apply(gl, what));
  host.__onFrame = counting;
}
