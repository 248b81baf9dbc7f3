/**
 * What follows a forgotten `await` doesn't wait, and a failure is lost. Prints every statement that gives a promise to nobody,
 * and fails: where that is meant, `void` before it says so.
 */
import { relative, resolve } from 'node:path';
import { type BinaryExpression, type ExpressionStatement, type Node, SyntaxKind } from 'typescript/ast';
import { API, TypeFormatFlags } from 'typescript/sync';

const home = resolve(__dirname, '..');
const api = new API();
const [{ program, checker }] = api.createSnapshot({ openProjects: [resolve(home, 'tsconfig.json')] }).getProjects();

function isKept(node: Node) {
  const { kind = SyntaxKind.Unknown } = (node as BinaryExpression).operatorToken ?? {};
  return kind >= SyntaxKind.FirstAssignment && kind <= SyntaxKind.LastAssignment;
}

/** What is worked out and goes nowhere. */
function lostIn(node: Node, found: Node[] = []): Node[] {
  const { expression } = node as ExpressionStatement;
  if (node.kind === SyntaxKind.ExpressionStatement && !isKept(expression)) found.push(expression);
  node.forEachChild((child) => void lostIn(child, found));
  return found;
}

const faults = program.getRootFileNames().flatMap((file) => {
  const source = program.getSourceFile(file)!;
  const lost = lostIn(source);
  const types = checker.getTypeAtLocation(lost);
  return lost
    .filter((_, place) => {
      const type = checker.typeToString(types[place], undefined, TypeFormatFlags.InTypeAlias);
      return /^([\w"]+ \| )*Promise</.test(type);
    })
    .map((node) => {
      const { line } = source.getLineAndCharacterOfPosition(node.getStart(source));
      return `${relative(home, file)}:${line + 1} is awaited by nobody: ${node.getText(source).split('\n')[0]}`;
    });
});
api.close();

for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);
