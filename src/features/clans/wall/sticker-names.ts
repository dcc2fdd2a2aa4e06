/** What members say without words, by the picture that shows it. */
export const stickers = [
  'thumbs-up',
  'clapping-hands',
  'party-popper',
  'folded-hands',
  'bouquet',
  'red-heart',
  'four-leaf-clover',
  'fire',
  'waving-hand',
  'hugging-face',
  'face-with-tears-of-joy',
  'crying-face',
] as const;
