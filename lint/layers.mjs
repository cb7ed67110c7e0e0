// The structure of src/: a file imports from its own layer and from the layers below it, never from above.
export const layers = [
  'platform',
  'core',
  'records',
  'server',
  'navigation',
  'actions',
  'components',
  'features',
  'pages',
  'shell',
];

/** Features that read every other feature's rules. */
const readsAllFeatures = ['diary', 'reports'];
/** What several features have in common. */
const shared = ['herd-treatments', 'land'];

/**
 * The height is the index in `layers`, so a greater one stands further up: `core` is 1, `pages` is
 * 8. Anything that is not in the list gets -1.
 */
const place = (path) => {
  const [, layer, rest = ''] = /\/src\/([^/]+)(?:\/(.*))?$/.exec(path) ?? [];
  return { layer, height: layers.indexOf(layer), rest };
};

/**
 * Gives the first reason against the import, or undefined. Equal heights pass the comparison, so
 * imports within one layer are left to the two tests after it, for features and for pages.
 */
function whyNot(from, to) {
  if (from.height < 0 || to.height < 0) return undefined;
  if (to.height > from.height) {
    return `${from.layer}/ stands below ${to.layer}/ and can't import from it. Move what you need down to the lowest layer that needs it, or declare an injection token here and let shell/ provide it.`;
  }
  const [feature] = from.rest.split('/');
  const [other] = to.rest.split('/');
  if (
    from.layer === 'features' &&
    to.layer === 'features' &&
    feature !== other &&
    !shared.includes(other) &&
    !readsAllFeatures.includes(feature)
  ) {
    return `Features don't import each other: what ${feature} and ${other} share belongs in features/land/ or features/herd-treatments/, or on a lower layer.`;
  }
  // Tested on the path as the import writes it: from `pages/`, `./field.page` is refused and
  // `./field-texts` passes.
  if (from.layer === 'pages' && /\.pages?$/.test(to.rest)) {
    return 'Pages open each other by name through navigation. What two pages share belongs in features/ or components/.';
  }
  return undefined;
}

export const layersRule = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    // The pattern in `place` looks for forward slashes, so the backslashes of a Windows path are
    // turned first.
    const here = context.filename.replaceAll('\\', '/');
    const from = place(here);
    const check = (node) => {
      const target = node.source?.value;
      if (typeof target !== 'string') return;
      // From `/app/src/pages/a.ts`, `../core/x` becomes `/app/src/core/x`, and `@/core/x` becomes
      // `/src/core/x`; `place` reads both alike. A package name gives undefined and isn't judged.
      const path = target.startsWith('@/')
        ? `/src/${target.slice(2)}`
        : target.startsWith('.')
          ? new URL(target, `file://${here}`).pathname
          : undefined;
      const message = path && whyNot(from, place(path));
      if (message) context.report({ node, message });
    };
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: (node) => check({ ...node, source: node.source }),
    };
  },
};
