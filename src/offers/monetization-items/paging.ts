export const scrollBehaviours = ['VISIBLE', 'APPEAR', 'DISAPPEAR', 'JUMP_UP', 'JUMP_DOWN'] as const;
export type ScrollBehaviour = (typeof scrollBehaviours)[number];

type Listed = readonly { readonly id: string }[];

/** How each item comes to its place when the list changes. Only those on the page that is seen, and the one after it, move. */
export const behavioursOf = (before: Listed, after: Listed, page: { readonly first: number; readonly last: number }): ScrollBehaviour[] =>
  after.map(({ id }, position) => {
    const was = before.findIndex((item) => item.id === id);
    if (was === position || position < page.first || position > page.last + 1) return 'VISIBLE';
    return was < 0 ? 'APPEAR' : was > position ? 'JUMP_UP' : 'JUMP_DOWN';
  });
