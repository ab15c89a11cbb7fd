import { Search, X } from 'lucide-react'
import { type ComponentProps, useRef } from 'react'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { type FieldSize, inputClassName } from './Field.tsx'
import { joinClassNames } from './joinClassNames.ts'
import './SearchField.css'

interface SearchFieldProps
  extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'size' | 'ref'> {
  readonly label: string
  readonly value: string
  readonly onChange: (value: string) => void
  readonly size?: FieldSize
}

export function SearchField({
  label,
  value,
  onChange,
  size = 'sm',
  className,
  ...rest
}: SearchFieldProps) {
  useAppLanguage()
  const input = useRef<HTMLInputElement>(null)
  const clear = () => {
    onChange('')
    input.current?.focus()
  }
  return (
    <span className={joinClassNames('app-input-box', className)}>
      <input
        type="search"
        placeholder={label}
        {...rest}
        ref={input}
        aria-label={label}
        className={inputClassName(size, 'app-search')}
        value={value}
        onChange={(event) => onChange(event.currentTarget.value)}
      />
      <Search />
      {value !== '' && (
        <button
          type="button"
          className="app-search-clear"
          aria-label={translate('검색어 지우기')}
          title={translate('검색어 지우기')}
          onClick={clear}
        >
          <X />
        </button>
      )}
    </span>
  )
}
