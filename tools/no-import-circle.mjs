import { existsSync, readFileSync, statSync } from 'node:fs';
import { dirname, join, relative, resolve } from 'node:path';
import ts from 'typescript';

const APP = join(import.meta.dirname, '../src/app');
/** What each file loads, with the time of its last change: an editor keeps the linter running. */
const known = new Map();

/** The file of ours that an import names; none for a package. */
function fileOf(name, importer) {
  const isLayer = /^@(core|data|ui)\//.test(name);
  if (!isLayer && !name.startsWith('.')) return undefined;
  const path = isLayer ? join(APP, name.slice(1)) : resolve(dirname(importer), name);
  const file = path.endsWith('.ts') ? path : `${path}.ts`;
  return existsSync(file) ? file : undefined;
}

function loadedBy(file) {
  const changed = statSync(file).mtimeMs;
  if (known.get(file)?.changed !== changed) {
    const { statements } = ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest);
    const files = statements
      .filter(
        ({ moduleSpecifier, importClause, isTypeOnly }) => moduleSpecifier && !isTypeOnly && !importClause?.isTypeOnly,
      )
      .flatMap(({ moduleSpecifier }) => fileOf(moduleSpecifier.text, file) ?? []);
    known.set(file, { changed, files });
  }
  return known.get(file).files;
}

/** The files along which one file loads another, both included. */
function way(from, to, seen) {
  if (from === to) return [to];
  if (seen.has(from)) return undefined;
  seen.add(from);
  for (const next of loadedBy(from)) {
    const rest = way(next, to, seen);
    if (rest) return [from, ...rest];
  }
  return undefined;
}

/** A rule for the linter: no file loads itself by way of others. `import type` and `import()` don't count. */
export const noImportCircle = {
  meta: { type: 'problem', messages: { circle: 'This import leads back here: {{files}}.' } },
  create({ filename, cwd, report }) {
    const seen = new Set();
    return {
      ':matches(ImportDeclaration, ExportNamedDeclaration, ExportAllDeclaration)[source]'(node) {
        if ((node.importKind ?? node.exportKind) === 'type') return;
        const file = fileOf(node.source.value, filename);
        const files = file && way(file, filename, seen)?.map((step) => relative(cwd, step));
        if (files) report({ node, messageId: 'circle', data: { files: files.join(' > ') } });
      },
    };
  },
};
