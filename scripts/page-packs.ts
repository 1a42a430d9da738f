// The framework's build makes hundreds of small files. This groups them into packs, by the pages that need them.

/** A file in the report of the build. */
interface Output {
  readonly entryPoint?: string;
  readonly bytes: number;
  readonly imports: readonly { readonly path: string; readonly kind: string }[];
}

export type Outputs = Readonly<Record<string, Output>>;

/** Files that become one file, and the pages that load it. */
interface Pack {
  readonly pages: readonly string[];
  readonly files: readonly string[];
  readonly bytes: number;
}

const promotion = (page: string) => ['promo/promo.routes', `promo/${page}.component`];
const partnerOffer = promotion('partner-offer/partner-offer');

/** The source files that a page loads with dynamic imports, by the page's address or the first part of it. */
const pages: Readonly<Record<string, readonly string[]>> = {
  account: ['account/account.routes', 'account/details/account.component'],
  appointments: ['appointments/appointments.routes', 'appointments/list/appointments.component'],
  book: ['shell/booking.routes', 'book/steps/vehicle/vehicle-selector.component'],
  'book/newuser': ['shell/booking.routes', 'book/steps/zip/zip.component'],
  'coming-soon': promotion('coming-soon/coming-soon'),
  dorev: partnerOffer,
  garage: ['garage/garage.routes', 'garage/page/car.component'],
  login: ['login/login.routes', 'login/login-page/login-page.component'],
  maintenance: ['partner/partner.routes', 'partner/maintenance/maintenance-welcome.component'],
  newaccount: ['login/login.routes', 'login/signup/signup-page.component'],
  p: [
    'shell/landing-page.routes',
    'book/pages/single-service-flow.component',
    'book/steps/zip/zip.component',
  ],
  prevalo: ['partner/partner.routes', 'partner/prevalo/prevalo-welcome.component'],
  promo: promotion('signup/promo-signup'),
  promotion: promotion('signup/promo-signup'),
  pyrelle: promotion('pyrelle/pyrelle'),
  quotes: ['quotes/quotes.routes', 'quotes/page/quotes.component'],
  zevazad: partnerOffer,
  zivov: partnerOffer,
};

/** On a slow phone, one more file takes about as long as this many more bytes (uncompressed). */
const COST_OF_FILE = 6000;

const importsOf = (file: string, outputs: Outputs) =>
  outputs[file]?.imports.filter(({ kind }) => kind === 'import-statement').map(({ path }) => path) ?? [];

/** The given files and everything that they import, except for the client's first file. */
function withImports(files: readonly string[], outputs: Outputs, main: string): ReadonlySet<string> {
  const all = new Set<string>();
  const add = (file: string) => {
    if (file === main || all.has(file)) return;
    all.add(file);
    importsOf(file, outputs).forEach(add);
  };
  files.forEach(add);
  return all;
}

function fileOf(source: string, outputs: Outputs): string {
  const file = Object.keys(outputs).find((name) => outputs[name]?.entryPoint === `src/app/${source}.ts`);
  if (!file) throw new Error(`${source} has no file of its own: scripts/page-packs.ts names it in vain.`);
  return file;
}

/** The files that each page needs in addition to the client's first one. */
export const filesOfPages = (outputs: Outputs, main: string) =>
  Object.entries(pages).map(([page, sources]) => {
    const files = ['shell/app.routes', ...sources].map((source) => fileOf(source, outputs));
    return [page, withImports(files, outputs, main)] as const;
  });

/** The files that all other dynamic imports need. They shouldn't have to load the code of an unrelated page. */
function filesElsewhere(outputs: Outputs, main: string): ReadonlySet<string> {
  const named = new Set(
    Object.values(pages)
      .flat()
      .map((source) => fileOf(source, outputs)),
  );
  const others = Object.keys(outputs).filter((name) => outputs[name]?.entryPoint && !named.has(name));
  return withImports(others, outputs, main);
}

const join = (one: Pack, other: Pack): Pack => ({
  pages: [...new Set([...one.pages, ...other.pages])],
  files: [...one.files, ...other.files],
  bytes: one.bytes + other.bytes,
});

/** Returns what pages that need both packs gain from one file less, minus what the others lose with unneeded code. */
function gainOf(one: Pack, other: Pack): number {
  const common = one.pages.filter((page) => other.pages.includes(page)).length;
  const inVain = (other.pages.length - common) * one.bytes + (one.pages.length - common) * other.bytes;
  return common * COST_OF_FILE - inVain;
}

/** Starts with one pack for each set of pages, and joins small packs while that makes the pages faster. */
export function packsOf(outputs: Outputs, main: string): readonly Pack[] {
  const ofPages = filesOfPages(outputs, main);
  const files = [...new Set(ofPages.flatMap(([, ofPage]) => [...ofPage]))];
  const needs = [...ofPages, ['elsewhere', filesElsewhere(outputs, main)] as const];
  const single = files.map((file): Pack => ({
    pages: needs.filter(([, ofPage]) => ofPage.has(file)).map(([page]) => page),
    files: [file],
    bytes: outputs[file]?.bytes ?? 0,
  }));
  let packs = [...Map.groupBy(single, ({ pages }) => pages.join()).values()].map((same) => same.reduce(join));

  /** Loading a pack also loads the packs that it imports, so all of its pages have to need those. */
  const isComplete = (pack: Pack) => {
    const imports = new Set(pack.files.flatMap((file) => importsOf(file, outputs)));
    return packs
      .filter((other) => other.files.some((file) => imports.has(file) && !pack.files.includes(file)))
      .every((other) => pack.pages.every((page) => other.pages.includes(page)));
  };
  for (;;) {
    const best = packs
      .flatMap((one, at) => packs.slice(at + 1).map((other) => [one, other] as const))
      .filter((pair) => gainOf(...pair) > 0)
      .sort((a, b) => gainOf(...b) - gainOf(...a))
      .find((pair) => isComplete(join(...pair)));
    if (!best) return packs;
    packs = [...packs.filter((pack) => !best.includes(pack)), join(...best)];
  }
}
