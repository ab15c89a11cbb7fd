// Editors and viewers with sample data, for developers, tests and benchmarks: `npx vite`, /editors/sheet/.
// Each file of pages/ is one page: ?page=api&language=en&theme=dark, and whatever that page reads.
import '../../styles/main.css'
import { type ComponentType, StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { DecisionDialogHost } from '../../core/dialogs/DecisionDialogHost.tsx'
import { installFieldHistory } from '../../core/keyboard/fieldHistory.ts'
import { installPressGuard } from '../../core/keyboard/pressGuard.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { sheetSetting } from './sheetSetting.ts'
import './sheet.css'

installPressGuard()
installFieldHistory()

const PAGES = import.meta.glob<ComponentType>('./pages/*.tsx', { import: 'default' })

document.documentElement.dataset.theme = sheetSetting('theme') ?? 'light'
const language = sheetSetting('language') === 'en' ? 'en' : 'ko'
document.documentElement.lang = language
void setAppLanguage(language).then(showPage)

async function showPage() {
  const Page = (await PAGES[`./pages/${sheetSetting('page')}.tsx`]?.()) ?? PageList
  const root = document.getElementById('root')
  if (!root) return
  createRoot(root).render(
    <StrictMode>
      <main className="editor-sheet app-shell">
        <Page />
      </main>
      <DecisionDialogHost />
    </StrictMode>,
  )
}

function PageList() {
  const names = Object.keys(PAGES).map((path) => path.slice('./pages/'.length, -'.tsx'.length))
  return (
    <nav className="editor-sheet-pages">
      {names.map((name) => (
        <a key={name} href={`?page=${name}`}>
          {name}
        </a>
      ))}
    </nav>
  )
}
