/** Rules for parts of the page that repeat too often to carry their looks themselves. */
export function addPageStyles(rules: string) {
  const sheet = document.createElement('style');
  sheet.textContent = rules;
  document.head.append(sheet);
}
