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
  readonly hasFault: boolean
}

/** A fault in the children takes only them off the page, and they can be tried again. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state: ErrorBoundaryState = { hasFault: false }

  static getDerivedStateFromError(): ErrorBoundaryState {
    return { hasFault: true }
  }

  override render() {
    if (!this.state.hasFault) return this.props.children
    const notice = <FaultNotice onRetry={() => this.setState({ hasFault: false })} />
    return this.props.frame ? this.props.frame(notice) : notice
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
