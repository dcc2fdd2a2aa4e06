/** A picture, made ready for the graphics card beside the game's own work. */
export const pictureOf = (file: Blob): Promise<ImageBitmap> =>
  createImageBitmap(file, { premultiplyAlpha: 'premultiply', colorSpaceConversion: 'none' });

/** From now on texts may be written in it. */
export async function addFont(name: string, file: Blob): Promise<void> {
  const font = await new FontFace(name, await file.arrayBuffer()).load();
  document.fonts.add(font);
}
