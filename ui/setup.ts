import { vi } from 'vitest'

// Test files share one worker: each begins with fresh modules and an empty page.
vi.resetModules()
localStorage.clear()
sessionStorage.clear()
document.head.replaceChildren()
document.body.replaceChildren()
// A page that closes itself after a while would take the page of a later file with it.
window.close = () => {}
