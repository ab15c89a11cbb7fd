import { CircleAlert } from 'lucide-react'
import { Component, type ReactNode } from 'react'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { EmptyState } from './EmptyState.tsx'
import { RetryButton } from './RetryButton.tsx'
import './ErrorBoundary.css'

interface ErrorBoundaryProps {
  /** Puts the notice into something, where the place of the children shows nothing: a dialog. */
  readonly frame?: (notice: ReactNode) => ReactNode
  readonly children: ReactNode
}

interface ErrorBoundaryState {
  readonly fault: 'none' | 'thrown' | 'missing-file'
}

/** How Chromium, Firefox, Safari and the bundler say that a script or its styles did not load. */
const MISSING_FILE = /dynamically imported module|Importing a module script|Unable to preload CSS/

/** A fault in the children takes only them off the page, and they can be tried again. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state: ErrorBoundaryState = { fault: 'none' }

  static getDerivedStateFromError(error: unknown): ErrorBoundaryState {
    return { fault: MISSING_FILE.test(String(error)) ? 'missing-file' : 'thrown' }
  }

  override render() {
    if (this.state.fault === 'none') return this.props.children
    const notice = <FaultNotice onRetry={() => this.retry()} />
    return this.props.frame ? this.props.frame(notice) : notice
  }

  private retry(): void {
    // A release renames the files: only a fresh page knows the new names.
    if (this.state.fault === 'missing-file') window.location.reload()
    else this.setState({ fault: 'none' })
  }
}

export function FaultNotice({ onRetry }: { readonly onRetry: () => void }) {
  useAppLanguage()
  return (
    <div role="alert" className="app-fault">
      <EmptyState
        icon={CircleAlert}
        title={translate('이 화면을 표시하지 못했습니다.')}
        action={<RetryButton onRetry={onRetry} />}
      />
    </div>
  )
}
