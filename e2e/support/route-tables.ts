import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { compileFunction } from 'node:vm';
import ts from 'typescript';

const APP = join(import.meta.dirname, '../../src/app');
/** The files that make up the tables. What else they import (pages, guards, the framework) is only named there. */
const TABLE_FILES = /[./](routes|addresses)$/;

interface Route {
  path: string;
  component?: unknown;
  loadComponent?: unknown;
  children?: Route[];
  loadChildren?(): Promise<Route[]>;
}

/** Every address that has a screen, as the app's own route tables tell it: "/app/projects/project-view/:id". */
export function screenAddresses(): Promise<string[]> {
  return addressesIn(load(join(APP, 'app.routes'))['routes'] as Route[], '');
}

async function addressesIn(routes: Route[], above: string): Promise<string[]> {
  const found: string[] = [];
  for (const route of routes) {
    const address = route.path ? `${above}/${route.path}` : above;
    const children = route.children ?? (await route.loadChildren?.());
    if (children) found.push(...(await addressesIn(children, address)));
    else if (route.component ?? route.loadComponent) found.push(address);
  }
  return found;
}

/** Runs a route file outside the browser, and gives what it exports. */
function load(file: string): Record<string, unknown> {
  const compilerOptions = { module: ts.ModuleKind.CommonJS, target: ts.ScriptTarget.ES2022 };
  const code = ts.transpile(readFileSync(`${file}.ts`, 'utf8'), compilerOptions);
  const require = (name: string) => {
    if (!TABLE_FILES.test(name)) return new Proxy({}, { get: (_, exported) => exported });
    return load(name.startsWith('@') ? join(APP, name.slice(1)) : join(dirname(file), name));
  };
  const exports = {};
  compileFunction(code, ['exports', 'require'], { filename: `${file}.ts` })(exports, require);
  return exports;
}
