import type { ReactElement } from 'react'
import { loadSiteTexts } from './language/siteTranslator.ts'
import type { ContentPageName } from './pageNames.ts'

/** Ends when the address has changed to the demo; fails when the demo could not be loaded. */
export type DemoStart = () => Promise<void>

/** The same element for the build, for taking a written page over, and for drawing one afresh. */
export async function loadPage(
  page: ContentPageName,
  onDemoStart: DemoStart,
): Promise<ReactElement> {
  switch (page.kind) {
    case 'home': {
      const [{ HomePage }] = await Promise.all([
        import('./home/HomePage.tsx'),
        loadSiteTexts(page.language),
      ])
      return <HomePage language={page.language} onDemoStart={onDemoStart} />
    }
    case 'topic': {
      const { TopicPage } = await import('./topics/TopicPage.tsx')
      return <TopicPage id={page.id} onDemoStart={onDemoStart} />
    }
    case 'guide': {
      const { GuideArticlePage } = await import('./guides/GuideArticlePage.tsx')
      return <GuideArticlePage id={page.id} />
    }
    case 'blog': {
      const { BlogPage } = await import('./blog/BlogPage.tsx')
      return <BlogPage slug={page.slug} />
    }
    case 'legal': {
      const { LegalDocumentPage } = await import('./legal/LegalDocumentPage.tsx')
      return <LegalDocumentPage documentId={page.id} />
    }
    case 'security': {
      const { SecurityPage } = await import('./security/SecurityPage.tsx')
      return <SecurityPage />
    }
    case 'git-guide': {
      const { GitIntegrationGuidePage } = await import('./gitGuide/GitIntegrationGuidePage.tsx')
      return <GitIntegrationGuidePage />
    }
  }
}
