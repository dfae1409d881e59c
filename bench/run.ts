// Behind `npm run bench [area…]`: runs each `<area>.bench.ts` of this folder, and prints their figures as one table.
import { execSync } from 'node:child_process';
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { Bench, SLOWDOWN } from './support/bench.ts';
import { tableOf } from './support/table.ts';

const ENDING = '.bench.ts';

/**
 * Names are checked first, so that a misspelt one ends the command before a build is started.
 */
const areas = chosenAreas(process.argv.slice(2));
// The build's output goes to stderr, which leaves stdout to the table.
if (!process.env.WWW && isBuildStale()) execSync('npm run --silent build', { stdio: ['ignore', 2, 2] });
const benches: Bench[] = [];
// One after the other, as areas measured side by side would slow each other.
for (const area of areas) benches.push(await run(area));
console.log(`\nProcessor slowed ${SLOWDOWN} times\n\n${tableOf(benches.flatMap(({ rows }) => rows))}`);

function chosenAreas(asked: string[]): string[] {
  const files = readdirSync(import.meta.dirname).filter((file) => file.endsWith(ENDING));
  const known = files.map((file) => file.slice(0, -ENDING.length)).sort();
  const unknown = asked.filter((area) => !known.includes(area));
  if (!unknown.length) return asked.length ? asked : known;
  console.error(`No such area: ${unknown.join(', ')}. There are: ${known.join(', ')}.`);
  process.exit(1);
}

function isBuildStale(): boolean {
  // Without a build the time is 0, so the sources count as newer.
  const built = statSync('www/index.html', { throwIfNoEntry: false })?.mtimeMs ?? 0;
  // Folders are listed too, and their time changes when a file in them is removed, so a deletion
  // also asks for a build.
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).map((file) => join('src', file));
  return [...sources, 'angular.json', 'package-lock.json'].some((file) => statSync(file).mtimeMs > built);
}

/** An area that breaks fails the command, and keeps no other from running. A missed aim fails nothing. */
async function run(area: string): Promise<Bench> {
  console.error(`Measuring ${area}`);
  const bench = new Bench(area);
  try {
    // Loaded within the `try`, so that a file which fails to import is noted like one that breaks
    // midway.
    const file = (await import(`./${area}${ENDING}`)) as { default(bench: Bench): Promise<void> };
    await file.default(bench);
  } catch (failure) {
    console.error(failure);
    bench.row('broke off: see above', NaN, '');
    // Sets the code without exiting: the areas left still run, and the table is printed with the
    // rows taken before the break.
    process.exitCode = 1;
  } finally {
    await bench.close();
  }
  return bench;
}
