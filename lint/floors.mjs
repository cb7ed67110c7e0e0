// The house: a file imports from its own floor and from the floors below it, never from above.
export const floors = [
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

/** Subjects that read every other subject's rules. */
const readsAllSubjects = ['diary', 'reports'];
/** What several subjects have in common. */
const shared = ['herd-treatments', 'land'];

/**
 * `/app/src/features/land/x.ts` gives floor `features`, height 7 and rest `land/x.ts`. A path
 * outside `src/`, or a file directly in it, gets height -1, because its name is no floor.
 */
const place = (path) => {
  const [, floor, rest = ''] = /\/src\/([^/]+)(?:\/(.*))?$/.exec(path) ?? [];
  return { floor, height: floors.indexOf(floor), rest };
};

/**
 * Returns the message for a forbidden import, or undefined for an allowed one. A height of -1 on
 * either side lifts the rules, so `src/main.ts` may import from any floor.
 */
function whyNot(from, to) {
  if (from.height < 0 || to.height < 0) return undefined;
  if (to.height > from.height) {
    return `${from.floor}/ stands below ${to.floor}/ and can't import from it. Move what you need down to the lowest floor that has all it uses, or declare an injection token here and let shell/ provide it.`;
  }
  // Within `features` the first folder names the subject: `land` may not import from `diary`, but
  // `diary` may from `land`, and any subject may from the shared ones.
  const [subject] = from.rest.split('/');
  const [other] = to.rest.split('/');
  if (
    from.floor === 'features' &&
    to.floor === 'features' &&
    subject !== other &&
    !shared.includes(other) &&
    !readsAllSubjects.includes(subject)
  ) {
    return `Subjects don't import each other: what ${subject} and ${other} share belongs on a lower floor.`;
  }
  if (from.floor === 'pages' && /\.pages?$/.test(to.rest)) {
    return 'Pages open each other by name through navigation. What two pages share belongs in features/ or components/.';
  }
  return undefined;
}

export const floorsRule = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const here = context.filename.replaceAll('\\', '/');
    const from = place(here);
    const check = (node) => {
      // An `export` without `from` and an `import()` of a computed path have no string here, and
      // are let pass.
      const target = node.source?.value;
      if (typeof target !== 'string') return;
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
