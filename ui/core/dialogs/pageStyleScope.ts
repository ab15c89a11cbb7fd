/** The style scope for what lies over the page: pages that are always light have light dialogs too. */
export function pageStyleScope(): string {
  const isAlwaysLight = document.querySelector('#root .auth-shell-force-light') !== null
  return isAlwaysLight ? 'app-shell auth-shell-force-light' : 'app-shell'
}
