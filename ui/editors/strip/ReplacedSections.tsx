import type { ReplacedSection } from '../../../contract/api/drafts.ts'
import { Banner } from '../../core/components/Banner.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

interface ReplacedSectionsProps {
  readonly sections?: readonly ReplacedSection[] | undefined
  readonly className?: string
}

/** Tells author and reviewer alike which official changes the draft takes the place of. */
export function ReplacedSections({ sections = [], className }: ReplacedSectionsProps) {
  useAppLanguage()
  if (sections.length === 0) return null
  const named = sections.map((one) => `${translate(one.section)} (v${one.versionNumber})`)
  return (
    <Banner tone="warning" {...(className && { className })}>
      <p>
        {translate('그사이 공식 버전에 반영된 변경을 이 수정본이 대체합니다: {0}', {
          0: named.join(', '),
        })}
      </p>
    </Banner>
  )
}
