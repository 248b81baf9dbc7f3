/**
 * What follows a forgotten `await` doesn't wait, and a failure is lost. Prints every call that gives a promise to nobody, and
 * fails: where that is meant, `void` before it says so.
 */
import { relative, resolve } from 'node:path';
import { type ExpressionStatement, type Node, SyntaxKind } from 'typescript/ast';
import { API } from 'typescript/sync';

const home = resolve(__dirname, '..');
const api = new API();
const [{ program, checker }] = api.createSnapshot({ openProjects: [resolve(home, 'tsconfig.json')] }).getProjects();

/** Calls whose answer goes nowhere. */
function callsIn(node: Node, found: Node[] = []): Node[] {
  const { expression } = node as ExpressionStatement;
  const isCall = node.kind === SyntaxKind.ExpressionStatement && expression.kind === SyntaxKind.CallExpression;
  if (isCall) found.push(expression);
  node.forEachChild((child) => void callsIn(child, found));
  return found;
}

const faults = program.getRootFileNames().flatMap((file) => {
  const source = program.getSourceFile(file)!;
  const calls = callsIn(source);
  const types = checker.getTypeAtLocation(calls);
  return calls
    .filter((_, place) => /^(\w+ \| )*Promise</.test(checker.typeToString(types[place])))
    .map((call) => {
      const { line } = source.getLineAndCharacterOfPosition(call.getStart(source));
      return `${relative(home, file)}:${line + 1} is awaited by nobody: ${call.getText(source).split('\n')[0]}`;
    });
});
api.close();

for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);
