// Runs before the first paint, so that a dark page never flashes white.
try {
  const theme = localStorage.getItem('lumidrift-theme-v2') === 'dark' ? 'dark' : 'light'
  document.documentElement.dataset.theme = theme
} catch {
  document.documentElement.dataset.theme = 'light'
}
// A written page must not flash before the page that such an address names.
if (location.hash.startsWith('#/')) document.documentElement.dataset.hashRoute = ''
