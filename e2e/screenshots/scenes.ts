import type { Page } from 'playwright-core'
import type { AppMenuId } from '../../contract/menus.ts'
import { CALLBACK, ORDER_SYNC } from '../../demo/story/documents.ts'
import type { ScreenshotName } from '../../site/screenshots/index.ts'

/** Gives a text of the interface in the picture's language. */
type Translate = (korean: string) => string

interface Scene {
  readonly menu: AppMenuId
  /** Opens what the picture shows, and waits for it. */
  readonly arrange: (page: Page, t: Translate) => Promise<void>
}

const ORDER = ORDER_SYNC.body.title

export const SCENES: Record<ScreenshotName, Scene> = {
  'document-workspace-screen': {
    menu: 'docs',
    async arrange(page, t) {
      await openInTree(page, ORDER)
      await foldMenu(page, t)
      await widenTree(page)
    },
  },
  'document-editor-screen': {
    menu: 'docs',
    async arrange(page, t) {
      await openInTree(page, ORDER)
      await button(page, t('수정 시작')).click()
      await button(page, t('수정본 저장')).waitFor()
      await foldMenu(page, t)
      await shown(page, t('요청 본문')).evaluate((heading) => {
        heading.style.scrollMarginTop = '10px'
        heading.scrollIntoView()
      })
    },
  },
  'draft-workflow-screen': {
    menu: 'drafts',
    async arrange(page, t) {
      await shown(page, ORDER).click()
      await shown(page, 'curl').waitFor()
      await foldMenu(page, t)
    },
  },
  'customer-share-screen': {
    menu: 'share-management',
    async arrange(page) {
      await shown(page, '가상물류').click()
      await shown(page, ORDER).waitFor()
    },
  },
  'review-workflow-screen': {
    menu: 'review-center',
    arrange: (page) => shown(page, '배송 회차 코드').waitFor(),
  },
  'received-documents-screen': {
    menu: 'received-shared',
    async arrange(page, t) {
      await openInTree(page, CALLBACK.body.title)
      await foldMenu(page, t)
    },
  },
  'deployment-management-screen': {
    menu: 'shared',
    async arrange(page, t) {
      await openInTree(page, ORDER)
      await foldMenu(page, t)
      await widenTree(page)
    },
  },
  'api-test-workspace-screen': {
    menu: 'docs',
    async arrange(page, t) {
      await openInTree(page, ORDER)
      await button(page, t('테스트 콘솔')).click()
      await page.getByRole('tab', { name: 'Body JSON' }).click()
      await button(page, t('보내기')).click()
      await shown(page, 'QUEUED').waitFor()
    },
  },
  'ai-integration-screen': {
    menu: 'ai-integration',
    arrange: (page) => shown(page, 'Claude Code').waitFor(),
  },
  'git-automation-screen': {
    menu: 'git-integration',
    async arrange(page, t) {
      await shown(page, 'commerce-api').waitFor()
      await shown(page, t('동기화 방식 안내')).click()
    },
  },
}

function shown(page: Page, text: string) {
  return page.getByRole('main').getByText(text).filter({ visible: true }).first()
}

function button(page: Page, name: string) {
  return page.getByRole('button', { name, exact: true }).first()
}

async function openInTree(page: Page, title: string) {
  const toggles = page.locator('.app-tree-toggle').filter({ visible: true })
  await toggles.first().waitFor()
  const closed = toggles.and(page.locator('[aria-expanded="false"]'))
  while ((await closed.count()) > 0) await closed.first().click()
  await shown(page, title).click()
  await shown(page, 'curl').waitFor()
}

/** Leaves the room to a document's tables. */
function foldMenu(page: Page, t: Translate) {
  return button(page, t('메뉴 접기')).click()
}

/** At its own width in this small window, the tree cuts every title short. */
async function widenTree(page: Page) {
  const edge = page.getByRole('main').locator('aside').getByRole('separator').first()
  for (let step = 0; step < 3; step++) await edge.press('ArrowRight')
}
