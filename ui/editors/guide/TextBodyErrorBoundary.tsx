import { Component, type ReactNode } from 'react'
import { Banner } from '../../core/components/Banner.tsx'
import { Button } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'

interface TextBodyErrorBoundaryProps {
  /** The guarded body. Another one is tried anew. */
  readonly content: string
  readonly onClearContent: () => void
  readonly children: ReactNode
}

/** A body that can't be drawn leaves the page standing, and can be emptied. */
export class TextBodyErrorBoundary extends Component<TextBodyErrorBoundaryProps> {
  override state = { hasError: false }

  static getDerivedStateFromError() {
    return { hasError: true }
  }

  override componentDidUpdate(previous: TextBodyErrorBoundaryProps) {
    if (this.state.hasError && previous.content !== this.props.content) {
      this.setState({ hasError: false })
    }
  }

  override render() {
    const { children, onClearContent } = this.props
    return this.state.hasError ? <FailurePanel onClear={onClearContent} /> : children
  }
}

function FailurePanel({ onClear }: { readonly onClear: () => void }) {
  const t = useTranslator()
  return (
    <Banner
      tone="warning"
      title={t('본문 편집기를 열지 못했습니다.')}
      action={<Button onClick={onClear}>{t('본문 비우고 다시 열기')}</Button>}
    >
      {t(
        '본문 형식이 손상되었을 수 있습니다. 본문을 비우면 제목과 요약은 유지한 채 편집기를 다시 열 수 있습니다.',
      )}
    </Banner>
  )
}
