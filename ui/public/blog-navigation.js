// Makes sure that the Korean home page leads to the blog. Where its links are there, it adds nothing.
;(() => {
  const isHome = () => ['/', '/index.html'].includes(location.pathname)
  if (window.quorvaneDesktop?.isDesktop || !isHome()) return

  function addLink(container, href, text) {
    if (!container || container.querySelector(`a[href="${href}"]`)) return null
    const link = Object.assign(document.createElement('a'), { href, textContent: text })
    return container.appendChild(link)
  }

  function connect() {
    // The demo takes the place of the home page without a load.
    if (!isHome()) return
    addLink(document.querySelector('.qv-plain-nav'), '/blog/', '블로그')
    const inMenu = addLink(document.querySelector('.qv-plain-menu nav'), '/blog/', '블로그')
    if (inMenu) {
      inMenu.className = 'qv-plain-mobile-blog'
      inMenu.insertAdjacentHTML(
        'afterbegin',
        '<span class="qv-number" aria-hidden="true">05</span>',
      )
    }
    const headings = [...document.querySelectorAll('.qv-plain-footer-grid h3')]
    const guides = headings.find(({ textContent }) => textContent === '가이드')?.parentElement
    addLink(guides, '/blog/', '블로그')
    addLink(guides, '/blog/api-specification-template/', 'API 작성 방법')
  }

  // Loaded with `defer`, so the body is there.
  connect()
  new MutationObserver(connect).observe(document.body, { childList: true, subtree: true })
})()
