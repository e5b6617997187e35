import { relative } from 'node:path';
import { isJsxAttributes, isJsxSpreadAttribute, type JsxAttributes, type Node } from 'typescript/ast';
import { API, type Checker, type Type } from 'typescript/sync';

const typesIn = (type: Type) => (type.isUnionType() ? type.getTypes() : [type]);

/**
 * Each {...spread} of which the component knows no prop: the type checker lets them pass. Single unknown props
 * do no harm, as views often hand on a whole record.
 */
function lostSpreads(attributes: JsxAttributes, checker: Checker) {
  const spreads = attributes.properties.filter(isJsxSpreadAttribute);
  const props = spreads.length ? checker.getContextualType(attributes) : undefined;
  if (!props) return [];
  return spreads.filter(({ expression }) => {
    const given = typesIn(checker.getTypeAtLocation(expression)).flatMap((type) =>
      checker.getPropertiesOfType(type),
    );
    const isKnown = (name: string) => typesIn(props).some((type) => checker.getPropertyOfType(type, name));
    return given.length > 0 && !given.some(({ name }) => isKnown(name));
  });
}

const root = process.cwd();
const api = new API({ cwd: root });
const [project] = api.createSnapshot({ openProjects: [`${root}/tsconfig.json`] }).getProjects();
if (!project) throw new Error(`${root} has no TypeScript project`);

for (const path of project.program.getSourceFileNames()) {
  const isOurs = path.startsWith(`${root}/src/`) && /(?<!\.test)\.tsx$/.test(path);
  const file = isOurs ? project.program.getSourceFile(path) : undefined;
  const visit = (node: Node) => {
    for (const spread of isJsxAttributes(node) ? lostSpreads(node, project.checker) : []) {
      console.log(`${relative(root, path)}: the component knows no prop of ${spread.getText(file)}`);
      process.exitCode = 1;
    }
    node.forEachChild(visit);
  };
  if (file) visit(file);
}
api.close();
